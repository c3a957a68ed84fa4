import { showPicture } from '~/common/widget/motion';
import { WinPrompt } from '../../effects/WinPrompt';

/** What the guessing has brought in all. */
export class monkeyRewardLayer extends WinPrompt {
  initData(count: number) {
    showPicture(this.skeleton.part('plane'), 'eff_planes/plane_0112');
    this.celebrate(count, 'jiesuan', (coins) => `x${coins}`);
    this.payCoins();
  }
}
