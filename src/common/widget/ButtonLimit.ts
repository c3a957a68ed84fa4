import { Component } from '~/engine/component';
import { Button } from '~/engine/widgets/button';

/** Lets its node's button react once in `limitSecond` seconds, and ignores taps in between. */
export class ButtonLimit extends Component {
  limitSecond = 1;

  override start() {
    const button = this.getComponent(Button);
    if (!button) return;
    const { clicks } = button;
    button.onClicked = () => {
      if (button.clicks !== clicks) return;
      button.clicks = [];
      this.scheduleOnce(() => {
        button.clicks = clicks;
      }, this.limitSecond);
    };
  }
}
