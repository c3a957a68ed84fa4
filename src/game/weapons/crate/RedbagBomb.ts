/*
 * Shows the red envelope bomb as two skeletons in turn: the rocket climbs, then gives way to the
 * explosion. The owner calls `runFireMode` and removes the node itself, since nothing here
 * destroys it.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { on } from '~/common/widget/kit';
import { call, sequence, to } from '~/engine/actions';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';

const FLIGHT = 0.8;

/** A rocket that rises from below the screen and bursts into red envelopes. */
export class RedbagBomb extends Node {
  private readonly rocketNode = on(new Skeleton('fishing/hongbao/rocket'), { y: -1600 });
  private readonly bombNode = on(new Skeleton('fishing/supplyCrate/redbag'), { y: 500, active: false });

  constructor() {
    super('bomb');
    this.addChild(this.rocketNode.node);
    this.addChild(this.bombNode.node);
  }

  /** Launches the rocket, and calls `callback` after the explosion. */
  runFireMode(callback: () => void) {
    const { rocketNode, bombNode } = this;
    rocketNode.setAnimation(0, 'idle', true);
    AudioManager.playEffect('audio/red_envelope_bomb_launch');
    const explode = () => {
      rocketNode.node.active = false;
      bombNode.node.active = true;
      // Set before the clip starts, so that its end can't be missed.
      bombNode.onComplete = callback;
      bombNode.setAnimation(0, 'explode');
      AudioManager.playEffect('audio/red_envelope_bomb_explosion');
    };
    // The flight ends at y 500, where the explosion stands, so the change of pictures shows no
    // jump.
    rocketNode.node.runAction(sequence(to(FLIGHT, { y: 500 }), call(explode)));
  }
}
