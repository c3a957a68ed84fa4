import { AudioManager } from '~/common/audio/AudioManager';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';

/** A part of the result, visible while its animation plays. */
interface Scene {
  node: Node;
  skeleton: Skeleton;
  clip: string;
  sound: string;
}

/** Shows how a guess ended, one scene after the other, and at the end of the game what the player gets. */
export class HongBaoFanBeiRewardLayer extends Component {
  winSp!: Scene;
  winLabel!: Label;
  lostSp!: Scene;
  /** A share of the pot, paid in addition. */
  potReward!: Scene;
  potRewardLabel!: Label;
  settled!: Scene;
  rewardLabel!: Label;

  showReward({ win, curNum, rewardPot }: Received<typeof CMD_FISH.HONGBAO_DOUBLE_SELECT>, onEnd: () => void) {
    this.winLabel.text = curNum;
    this.potRewardLabel.text = rewardPot;
    if (!win) this.play(this.lostSp, onEnd);
    else this.play(this.winSp, () => (rewardPot > 0 ? this.play(this.potReward, onEnd) : onEnd()));
  }

  /** Shows the end of the game, in place of a scene that still plays. */
  showRewardPopup(amount: number, onEnd: () => void) {
    this.rewardLabel.text = amount;
    const { node } = this.rewardLabel;
    node.opacity = 0;
    node.runAction(sequence(wait(0.15), to(0.01, { opacity: 255 }), wait(2.5), to(0.01, { opacity: 0 })));
    this.play(this.settled, onEnd);
  }

  private play(scene: Scene, onEnd: () => void) {
    for (const one of [this.winSp, this.lostSp, this.potReward, this.settled]) {
      one.skeleton.onComplete = undefined;
      one.node.active = one === scene;
    }
    scene.skeleton.onComplete = () => {
      scene.node.active = false;
      onEnd();
    };
    scene.skeleton.setAnimation(0, scene.clip);
    AudioManager.playEffect(scene.sound);
  }
}
