import { sineOutIn, to } from '~/engine/actions';
import { Component } from '~/engine/component';

/** Lets its node pop in each time it is shown. */
export class PopUpAnimEnter extends Component {
  /** In seconds. */
  dt = 0.1;

  override onEnable() {
    this.node.stopActionByTag('enter');
    this.node.scale = 0.5;
    this.node.runAction(to(this.dt, { scale: 1 }, sineOutIn), 'enter');
  }
}
