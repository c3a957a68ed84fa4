import { AudioManager } from '~/common/audio/AudioManager';
import { goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { showOnce } from '~/common/widget/assets';
import { picture, refill } from '~/common/widget/kit';
import { type Action, call, forever, remove, repeat, sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import type { Sprite } from '~/engine/widgets/sprite';
import { rewardFace } from './rewardFace';
import { BOX, getIconPath, LOOKS, LOTTERY_TYPE, type LotteryType, pictureOf, type Reward, type Wheel } from './wheels';

export interface Slot {
  node: Node;
  board: Sprite;
  icon: Node;
  count: Label;
  /** Marks a top prize. */
  mark: Node;
}

/** Seconds that the light stays on a slot: at rest, during the first laps, and on the way to a reward. */
const STROLL = 0.5;
const RUN = 0.04;
const APPROACH = 0.08;
const LAPS = 2;
/** Seconds after each reward. */
const PAUSE = 0.5;
const BLINKS = 3;

/** The ring of slots with its running light. The rewards appear on the desk in its middle. */
export class LotteryRing extends Component {
  /** Clockwise from the top left. The last one is the box. */
  itemList: Slot[] = [];
  selectNode!: Node;
  /** The trail of the light, from the nearest slot to the last. */
  selectEffecNode: Node[] = [];
  midIdleNode!: Node;
  midWorkNode!: Node;
  deskTopNode!: Node;
  base!: Sprite;
  stone!: Sprite;
  lamps!: { pace: { factor: number } };
  flashLightNode!: Skeleton;
  stoneSkeletonNode!: Skeleton;
  private type: LotteryType = LOTTERY_TYPE.SUPER;
  /** The rewards on the desk: in its middle, and at its left. */
  private newest?: Node;
  private older?: Node;

  showWheel(type: LotteryType, { rewardList }: Wheel) {
    this.type = type;
    this.selectNode.active = false;
    this.base.path = pictureOf(type, 'base');
    this.stone.path = pictureOf(type, 'stone');
    for (const [index, { board, icon, count, mark }] of this.itemList.entries()) {
      const slot = rewardList.find(({ id }) => id === index + 1);
      const face = slot && this.faceOf(slot);
      board.path = pictureOf(type, 'board');
      refill(icon, face && picture(face.path, 158, 122));
      count.text = face?.count ?? '';
      mark.active = slot?.isSpecial === 1;
    }
    this.clear(false);
  }

  /** Moves the light slowly around, slot by slot. */
  runIdleAnim() {
    this.clear(false);
    let at = 0;
    const step = call(() => this.light(at++));
    this.node.stopAllActions();
    this.node.runAction(forever(sequence(step, wait(STROLL))));
  }

  /** Runs two fast laps, then from reward to reward. */
  runRewardRound(rewards: Reward[], onEnd: () => void) {
    this.clear(true);
    this.node.stopAllActions();
    const length = this.itemList.length;
    const run = (from: number, steps: number, seconds: number): Action[] =>
      Array.from({ length: steps }, (_, step) =>
        sequence(
          call(() => {
            this.light(from + step, true);
            AudioManager.playEffect('audio/lotteryChoose');
          }),
          wait(seconds),
        ),
      );
    const steps = run(0, LAPS * length, RUN);
    let at = 0;
    for (const reward of rewards) {
      const target = reward.id - 1;
      steps.push(...run(at + 1, (target - at + length) % length, APPROACH));
      steps.push(
        call(() => {
          this.light(target);
          this.blink();
          this.pushNewItem(reward, rewards.length === 1);
        }),
        wait(PAUSE),
      );
      at = target;
    }
    const end = call(() => {
      this.selectNode.active = false;
      this.lamps.pace.factor = 1;
      onEnd();
    });
    this.node.runAction(sequence(...steps, end));
  }

  /** Empties the desk. It is shown only during a draw, a fan otherwise. */
  clear(isWorking: boolean) {
    this.stoneSkeletonNode.node.active = false;
    this.deskTopNode.removeAllChildren();
    this.newest = this.older = undefined;
    this.midIdleNode.active = !isWorking;
    this.midWorkNode.active = isWorking;
    this.lamps.pace.factor = isWorking ? 4 : 1;
  }

  private light(at: number, hasTrail = false) {
    const { itemList, selectNode, selectEffecNode } = this;
    for (const [behind, node] of [selectNode, ...selectEffecNode].entries()) {
      const { x, y } = itemList[(at - behind + itemList.length) % itemList.length]!.node;
      node.setPosition(x, y);
      node.active = hasTrail || behind === 0;
    }
  }

  private blink() {
    const blink = sequence(to(0.05, { opacity: 150 }), to(0.05, { opacity: 255 }));
    this.selectNode.runAction(repeat(blink, BLINKS));
  }

  /** Puts the newest reward in the middle of the desk. The one before moves aside, and disappears with the next. */
  private pushNewItem(reward: Reward, isOnly: boolean) {
    AudioManager.playEffect('audio/lotterySelect');
    const { path, count } = this.faceOf(reward);
    this.older?.runAction(sequence(to(0.1, { x: -150, opacity: 0 }), remove()));
    this.newest?.runAction(to(0.15, { x: -118, scale: 0.5 }));
    this.older = this.newest;
    this.newest = this.deskTopNode.addChild(Object.assign(rewardFace(path, count), { scale: 0.5 }));
    this.newest.runAction(sequence(wait(isOnly ? 0 : 0.05), to(0.2, { scale: 1 })));
    if (isOnly) showOnce(this.stoneSkeletonNode, LOOKS[this.type].light);
    showOnce(this.flashLightNode, 'explode');
  }

  /** The contents of the box are not shown yet. */
  private faceOf({ id, rewardStr }: Pick<Reward, 'id' | 'rewardStr'>) {
    if (id === BOX) return { path: pictureOf(this.type, 'box'), count: 'x1' };
    const goods = goodsList(rewardStr)[0] ?? { goodsID: 0, goodsCount: 0 };
    return { path: getIconPath(this.type, goods), count: `x${FormatNumToString(goods.goodsCount)}` };
  }
}
