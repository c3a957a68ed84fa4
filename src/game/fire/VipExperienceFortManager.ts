import { clock, type Timer } from '~/engine/clock';
import { FishManager } from '../world/FishManager';

interface TrialCannon {
  userID: number;
  VipExperienceFortLevel: number;
  /** The seconds left. Only time at a table counts. */
  VipExperienceFortTime: number;
}

/**
 * Cannons of higher VIP levels that players may try for some time. Only callers outside the game offer them, by
 * `setVipExperienceFortList`.
 */
class VipExperienceForts {
  private trials: TrialCannon[] = [];
  private timer?: Timer;

  setVipExperienceFortList(trials: TrialCannon[]) {
    this.trials = trials;
    this.timer?.cancel();
    if (trials.length) this.timer = clock.every(1, () => this.countDown());
  }

  vipExperienceFort(userID: number): TrialCannon | undefined {
    return this.trials.find((trial) => trial.userID === userID);
  }

  private countDown() {
    if (!FishManager.gameLayer) return;
    for (const trial of this.trials) trial.VipExperienceFortTime--;
    const { my } = FishManager.gameLayer;
    const own = my && this.vipExperienceFort(my.userInfo.userID);
    if (own && own.VipExperienceFortTime < 0) my.cannon.setPaoOption(my.userInfo.memberOrder + 1);
    this.trials = this.trials.filter(({ VipExperienceFortTime }) => VipExperienceFortTime >= 0);
  }
}
export const VipExperienceFortManager = new VipExperienceForts();
