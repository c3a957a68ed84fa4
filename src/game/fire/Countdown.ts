import { Component } from '~/engine/component';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';

const RADIUS = 63;
/** The ring is drawn anew so many times. */
const STEPS = 60;

/** The part of the ring that is left, from the top on clockwise. */
function ring(left: number): DrawStep[] {
  const points: number[] = [];
  for (let step = 0; step <= left; step++) {
    const angle = (2 * Math.PI * step) / STEPS;
    points.push(72 + RADIUS * Math.sin(angle), 72 - RADIUS * Math.cos(angle));
  }
  return [
    { kind: 'poly', open: true, points, stroke: { width: 17, color: '#0B4A2E' } },
    { kind: 'poly', open: true, points, stroke: { width: 11, color: '#7BF05A' } },
  ];
}

/** Seconds that run out, as a number and as a ring around it. */
export class Countdown extends Component {
  timeLabel!: Label;
  isPaused = false;
  private total = 0;
  private left = 0;
  private shownSteps = 0;
  private onEnd = () => {};

  begin(seconds: number, onEnd: () => void) {
    this.total = this.left = seconds;
    this.onEnd = onEnd;
    this.node.active = true;
    this.show();
  }

  stop() {
    this.node.active = false;
  }

  override update(dt: number) {
    if (this.isPaused) return;
    this.left -= dt;
    if (this.left > 0) return this.show();
    this.stop();
    this.onEnd();
  }

  private show() {
    this.timeLabel.text = Math.ceil(this.left);
    const steps = Math.ceil((STEPS * this.left) / this.total);
    if (steps !== this.shownSteps) this.getComponent(Drawing)!.steps = ring(steps);
    this.shownSteps = steps;
  }
}
