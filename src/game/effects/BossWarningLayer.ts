/*
 * Plays the warning sound, puts the boss's picture and name into `band`, and starts both
 * skeletons. `edge` and `band` must be set before `init` runs. `edge` loops without end, so the
 * end of the clip on `band` decides when the whole node is destroyed.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { FishType } from '~/common/define/targets';
import { setWords, showPicture } from '~/common/widget/motion';
import { Component } from '~/engine/component';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { targetPicture } from '../world/fishTypes';

/** The names in the warning. */
const NAMES: Record<number, string | undefined> = {
  [FishType.FISH_LONGXIA]: '金猪来袭',
  [FishType.FISH_ZHADANFISH]: '古龙来袭',
  [FishType.FISH_NORMAL_TYPEMAX]: '机械蟹来袭',
  [FishType.FISH_WORLDBOSS]: '世界首领',
  [FishType.FISH_FENGHUANG]: '凤凰来袭',
  [FishType.FISH_WORLD_TIMER_BOSS]: '宝藏来袭',
};

/** A warning that darkens the screen and names the boss. */
export class BossWarningLayer extends Component {
  edge!: Skeleton;
  band!: Skeleton;

  init(fishType: number) {
    const { edge, band } = this;
    AudioManager.playEffect('audio/boss_coming');
    showPicture(band.part('boss'), targetPicture(fishType));
    // A type without an entry in `NAMES` still gets its warning, with no name.
    setWords(band.part('words'), NAMES[fishType] ?? '');
    edge.setAnimation(0, 'boss_red_bg', true);
    band.onComplete = () => this.deleteNode();
    band.setAnimation(0, 'eff_1_8_ani');
  }

  deleteNode() {
    this.node.destroy();
  }
}
