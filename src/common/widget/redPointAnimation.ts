import { forever, sequence, sineInOut, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';

const ROCK = 'rock';

/** The slow pulse of a red dot; the icon beside it rocks now and then. */
export class redPointAnimation extends Component {
  override start() {
    this.node.runAction(forever(sequence(to(0.5, { scale: 0.8 }), to(0.5, { scale: 1 }))));
  }

  override onEnable() {
    const swing = sequence(
      wait(3.2),
      to(0.2, { angle: 4 }, sineInOut),
      to(0.4, { angle: -4 }, sineInOut),
      to(0.2, { angle: 0 }, sineInOut),
    );
    this.icon?.runAction(forever(swing), ROCK);
  }

  override onDisable() {
    this.icon?.stopActionByTag(ROCK);
    if (this.icon) this.icon.angle = 0;
  }

  private get icon() {
    return this.node.parent?.getChild('icon');
  }
}
