/*
 * Plays the box animation and then returns control through a callback. The reward stays hidden
 * until the skeleton fires an event, so it appears in step with the animation. When the animation
 * ends, the node hides itself and calls onEnd, from which the lottery goes on to show the rewards.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { goodsList } from '~/common/define/goods';
import { showOnce } from '~/common/widget/assets';
import { refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { rewardFace } from './rewardFace';
import { getIconPath, LOOKS, type LotteryType } from './wheels';

/** Opens the box above everything else, before the rewards are shown. */
export class BoxReveal extends Component {
  boxRewardAnimNode!: Skeleton;
  boxItemNode!: Node;

  showBoxReward(type: LotteryType, rewardStr: string, onEnd: () => void) {
    // Only the first goods of the string get a picture.
    const [goods] = goodsList(rewardStr);
    this.node.active = true;
    this.boxItemNode.active = false;
    AudioManager.playEffect('audio/lucky_box');
    this.boxRewardAnimNode.onEvent = () => {
      if (goods) refill(this.boxItemNode, rewardFace(getIconPath(type, goods), `x${goods.goodsCount}`));
      this.boxItemNode.active = true;
    };
    showOnce(this.boxRewardAnimNode, LOOKS[type].card, () => {
      this.node.active = false;
      onEnd();
    });
  }
}
