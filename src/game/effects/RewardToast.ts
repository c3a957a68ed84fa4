import { setWords } from '~/common/widget/motion';
import type { Point } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { DataCacheManager, type Pool } from '../world/DataCacheManager';
import { winNumber } from './winNumber';

/** What a seat won with one target. */
export interface Reward {
  /** Whether the own seat won it. */
  bSelf: boolean;
  score: number;
  /** The type of the target. */
  fishType: number;
  /** Relative to the middle of the screen. */
  pos: Point;
}

interface Look {
  path: string;
  clip: string;
  size: number;
  letters: number;
  /** Longer numbers are scaled down to this width. */
  fit: number;
  /** The scale, by the target's type: medium targets show a smaller one. */
  scaleOf?(type: number): number;
}
const SMALL_REWARD: Look = { path: 'fishing/reward/small', clip: 'idle', size: 300, letters: 55, fit: 260 };
const TOAST_REWARD: Look = {
  path: 'fishing/reward/toast',
  clip: 'eff_1_2_num',
  size: 500,
  letters: 94,
  fit: 290,
  scaleOf: (type) => (type <= 13 ? 0.7 : 1),
};

/** A number that pops up over a destroyed target. */
class RewardToast extends Node {
  private readonly skeleton: Skeleton;

  constructor(
    private readonly look: Look,
    pool: Pool<RewardToast>,
  ) {
    super('reward');
    this.skeleton = this.addComponent(new Skeleton(look.path));
    this.skeleton.onComplete = () => pool.put(this);
  }

  showReward({ bSelf, score, fishType, pos }: Reward, parent: Node) {
    const { clip, size, letters, fit, scaleOf } = this.look;
    this.scale = scaleOf?.(fishType) ?? 1;
    setWords(this.skeleton.part('number'), score, { ...winNumber(letters, bSelf), fit });
    const radius = (size * this.scale) / 2;
    const inside = (value: number, screen: number) => clamp(value, radius - screen / 2, screen / 2 - radius);
    parent.addChild(this.setPosition(inside(pos.x, view.width), inside(pos.y, view.height)));
    this.skeleton.setAnimation(0, clip);
  }
}

const smallRewards: Pool<RewardToast> = DataCacheManager.createPool(() => new RewardToast(SMALL_REWARD, smallRewards));
const toastRewards: Pool<RewardToast> = DataCacheManager.createPool(() => new RewardToast(TOAST_REWARD, toastRewards));

export const showSmallRewardAnim = (reward: Reward, parent: Node) => smallRewards.take().showReward(reward, parent);
export const showToastRewardAnim = (reward: Reward, parent: Node) => toastRewards.take().showReward(reward, parent);
