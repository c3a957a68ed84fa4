/*
 * Turns the kind of weapon and the amount won into what the win prompt shows: the mode selects one
 * of two skeletons, the picture and the unit, and finally the way the win is paid out. Both
 * skeletons must be assigned before initData runs.
 */
import { showPicture } from '~/common/widget/motion';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { WinPrompt } from '../../effects/WinPrompt';
import { SKILL_MODE, SUPPLY_PICTURES } from './supplies';

/** Shows the win of the own weapon from a supply crate: coins, or vouchers for the bomb. */
export class SupplyRewardPrompt extends WinPrompt {
  coinSkeleton!: Skeleton;
  redbagSkeleton!: Skeleton;

  initData(skillMode: number, score: number) {
    const isBomb = skillMode === SKILL_MODE.REDBAG_BOMB;
    const { coinSkeleton, redbagSkeleton, seat } = this;
    coinSkeleton.node.active = !isBomb;
    redbagSkeleton.node.active = isBomb;
    if (isBomb) redbagSkeleton.setAnimation(0, 'skill_count_hb');
    else coinSkeleton.setAnimation(0, 'idle');
    // The mode itself is the index, and it starts at 1: mode 1 gives 'jg' and mode 4 gives 'zd'.
    showPicture(this.skeleton.part('plane'), SUPPLY_PICTURES[skillMode]!);
    this.celebrate(score, 'idle', (amount) => `${isBomb ? '红包券' : '金币'}x${amount}`);
    if (isBomb) this.pay('hall/goods/1003', seat?.m_gift_label.node.toWorld());
    else this.payCoins();
  }
}
