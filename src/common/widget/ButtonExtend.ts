import { Component } from '~/engine/component';
import { Button } from '~/engine/widgets/button';

/** Makes its node's button ignore a quick second tap. */
export class ButtonExtend extends Component {
  /** In seconds. */
  coldTime = 1;

  override start() {
    const button = this.getComponent(Button);
    if (!button) return;
    const { clicks } = button;
    // An ignored tap starts a timer as well. The first timer to end restores the clicks.
    button.onClicked = () => {
      button.clicks = [];
      this.scheduleOnce(() => {
        button.clicks = clicks;
      }, this.coldTime);
    };
  }
}
