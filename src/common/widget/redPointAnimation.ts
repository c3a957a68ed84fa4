import { forever, sequence, to } from '~/engine/actions';
import { Component } from '~/engine/component';

/** The slow pulse of a red dot. */
export class redPointAnimation extends Component {
  override start() {
    this.node.runAction(forever(sequence(to(0.5, { scale: 0.8 }), to(0.5, { scale: 1 }))));
  }
}
