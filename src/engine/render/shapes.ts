import { NineSliceSprite, Texture } from 'pixi.js';
import type { Drawing, DrawStep } from '../widgets/drawing';
import { boundsOf } from './painting/shapes';
import { type Area, Quad } from './quad';
import { screen } from './screen';

/**
 * Draws a list of shapes. Most are rectangles that look the same from left to right, except for their ends. They are
 * painted shorter, and their middle is stretched.
 */
export class Shapes extends Quad<Drawing, NineSliceSprite> {
  private middle = { start: 0, end: 0, missing: 0 };

  constructor(drawing: Drawing) {
    super(drawing, new NineSliceSprite({ texture: Texture.EMPTY, topHeight: 0, bottomHeight: 0, roundPixels: true }));
  }

  refresh({ left, top }: Area) {
    if (!this.component.steps.length) return this.hide();
    const { steps, middle } = shorten(this.component.steps);
    const { x, y, width, height } = boundsOf(steps);
    this.middle = middle;
    this.show(
      { left: left + x, top: top + y, width, height },
      {
        key: `shapes:${JSON.stringify(steps)}`,
        width,
        height,
        artwork: { kind: 'shapes', steps, x: -x, y: -y },
        isSoft: steps.every((step) => isFading(step) && !step.stroke),
      },
    );
  }

  protected override place(left: number, top: number) {
    const { sprite, middle } = this;
    const { width, height } = sprite.texture;
    sprite.leftWidth = middle.start;
    sprite.rightWidth = width - middle.end;
    sprite.setSize(width + middle.missing, height);
    sprite.anchor.set(-left / sprite.width, -top / height);
  }
}

const isFading = ({ fill }: DrawStep) => typeof fill === 'object' && Boolean(fill.radial);

type Rectangle = Extract<DrawStep, { kind: 'roundRect' }>;
const isEven = (step: DrawStep): step is Rectangle => step.kind === 'roundRect' && !isFading(step);
/** The length of a rectangle's ends, where it doesn't look the same from left to right. */
const endOf = ({ r, stroke }: Rectangle) => Math.max(r, stroke?.width ?? 0);

/**
 * Takes out as much as possible of a drawing's middle. Returns what remains, and where the middle is in it: its start
 * and its end from the drawing's left side, and how many design pixels are missing there.
 */
function shorten(steps: readonly DrawStep[]) {
  const whole = { steps, middle: { start: 0, end: 0, missing: 0 } };
  if (!steps.every(isEven)) return whole;
  // Whole pixels, also if the drawing is painted 1.5 times as large: so its right end stays sharp.
  const unit = 2 / screen.density;
  const { x } = boundsOf(steps);
  // Next to the middle, one more unit must look the same, because stretching mixes neighbouring pixels.
  const start = Math.ceil((Math.max(...steps.map((step) => step.x + endOf(step))) - x) / unit) + 1;
  const end = Math.floor((Math.min(...steps.map((step) => step.x + step.w - endOf(step))) - x) / unit) - 1;
  const missing = (end - start - 1) * unit;
  if (missing <= 0) return whole;
  return {
    steps: steps.map((step) => ({ ...step, w: step.w - missing })),
    middle: { start: start * unit, end: (start + 1) * unit, missing },
  };
}
