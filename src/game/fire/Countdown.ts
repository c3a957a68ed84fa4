/*
 * Shows a running time as whole seconds inside a ring that empties with it. `countdownRing` builds
 * the picture and attaches the component to it; `begin` then sets the time, and `update` lowers it
 * each frame until it ends.
 */
import { drawing, label, type Place } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { Component } from '~/engine/component';
import { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { RING, ring, stepsOf } from './ring';

/** Counts seconds down, as a number with a ring around it. */
export class Countdown extends Component {
  isPaused = false;
  /** In seconds. */
  left = 0;
  private total = 0;
  private shownSteps = 0;
  private onEnd = () => {};

  constructor(private readonly timeLabel: Label) {
    super();
  }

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
    // `stop` must come before the callback, because the callback may call `begin` again, as a
    // skill card does to add time. In the other order, the new countdown would be hidden at once.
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

/** Makes a countdown whose number has this size. */
export function countdownRing(size: number, place?: Place): Countdown {
  const number = label('', { ...TEXT.icon, size, outline: { width: 9, color: 0x0b1040 } });
  return drawing(RING, RING, [], place, number).node.addComponent(new Countdown(number));
}
