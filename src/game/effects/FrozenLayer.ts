import { to } from '~/engine/actions';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

const FADE = 1.5;

/** Frost in the corners of the screen, with the remaining seconds in the middle. */
export class FrozenLayer extends Component {
  frost!: Node;
  frozenLabel!: Label;
  private frozenTime = 0;
  private ticking?: Timer;

  setData(seconds: number) {
    this.frozenLabel.text = seconds;
    this.updateData(seconds);
    this.frost.runAction(to(FADE, { opacity: 255 }));
    this.scheduleOnce(() => this.closeSelf(), seconds);
  }

  /** Changes the number shown, but not when the frost ends. */
  updateData(seconds: number) {
    this.frozenTime = seconds;
    this.ticking?.cancel();
    this.ticking = this.schedule(() => {
      this.frozenTime = Math.max(0, this.frozenTime - 1);
      this.frozenLabel.text = this.frozenTime;
    }, 1);
  }

  private closeSelf() {
    this.frost.stopAllActions();
    this.frost.runAction(to(FADE, { opacity: 0 }));
    this.scheduleOnce(() => this.node.destroy(), FADE);
  }
}
