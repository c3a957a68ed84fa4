import type { Drawing } from '../widgets/drawing';
import { boundsOf } from './painting/shapes';
import { type Area, Quad } from './quad';

/** Draws a list of shapes. */
export class Shapes extends Quad<Drawing> {
  refresh({ left, top }: Area) {
    const { steps } = this.component;
    if (!steps.length) return this.hide();
    this.sprite.roundPixels = true;
    const { x, y, width, height } = boundsOf(steps);
    // Rectangles that look the same from left to right are painted narrow, then stretched. They often fill the screen.
    const isEven = steps.every((step) => step.kind === 'roundRect' && !step.r && !step.stroke && step.w === width);
    this.show(
      { left: left + x, top: top + y, width, height },
      {
        key: `shapes:${JSON.stringify(steps)}`,
        width: isEven ? Math.min(8, width) : width,
        height,
        artwork: { kind: 'shapes', steps, x: -x, y: -y },
      },
    );
  }
}
