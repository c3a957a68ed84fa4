import { Component } from '~/engine/component';
import { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { ring, stepsOf } from './ring';

/** Counts seconds down, as a number with a ring around it. */
export class Countdown extends Component {
  timeLabel!: Label;
  isPaused = false;
  private total = 0;
  private left = 0;
  private shownSteps = 0;
  private onEnd = () => {};

  begin(seconds: number, onEnd: () => void, total = seconds) {
    this.total = total;
    this.left = seconds;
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
    const steps = stepsOf(this.left / this.total);
    if (steps !== this.shownSteps) this.getComponent(Drawing)!.steps = ring(steps, [17, '#0B4A2E'], [11, '#7BF05A']);
    this.shownSteps = steps;
  }
}
