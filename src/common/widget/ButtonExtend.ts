import { Component } from '~/engine/component';
import { Button } from '~/engine/widgets/button';

/** Keeps its node's button from answering a quick second tap. */
export class ButtonExtend extends Component {
  /** Seconds. */
  coldTime = 1;

  override start() {
    const button = this.getComponent(Button);
    if (!button) return;
    const { clicks } = button;
    // A tap that was swallowed sets a timer as well, and the first one to end gives the clicks back.
    button.onClicked = () => {
      button.clicks = [];
      this.scheduleOnce(() => {
        button.clicks = clicks;
      }, this.coldTime);
    };
  }
}
