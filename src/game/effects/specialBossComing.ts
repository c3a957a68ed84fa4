import { AudioManager } from '~/common/audio/AudioManager';
import { setWords, showPicture } from '~/common/widget/motion';
import { Component } from '~/engine/component';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { drawingOf, FishType } from '../world/fishTypes';

/** The banners of the special targets; all others are bosses. */
const BANNERS: Record<number, string | undefined> = {
  [FishType.FISH_METEOR]: 'yunshi',
  [FishType.FISH_MONKEY]: 'monkey',
  [FishType.FISH_MONEYTREE]: 'money_tree',
  [FishType.FISH_SUPPLYCRATE]: 'manghe',
};

/** Announces a boss or a special target once, as it comes down the screen. */
export class specialBossComing extends Component {
  redSkeletonNode!: Skeleton;
  skeletonNode!: Skeleton;

  override onLoad() {
    this.redSkeletonNode.setAnimation(0, 'boss_red_bg', true);
  }

  showWarning(type: number, level: string) {
    const { skeletonNode: banner } = this;
    AudioManager.playEffect('audio/boss_coming');
    showPicture(banner.part('boss'), drawingOf(type));
    setWords(banner.part('lv'), `Lv.${level}`);
    banner.onComplete = () => this.node.destroy();
    banner.setAnimation(0, BANNERS[type] ?? 'eff_1_8_ani');
  }
}
