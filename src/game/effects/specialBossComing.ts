/*
 * Shows a warning in two layers: the red background loops from loading on, while showWarning fills
 * in the banner and plays it once. When the banner's clip ends, the whole node goes, background
 * included.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { isSpecial } from '~/common/define/targets';
import { setWords, showPicture } from '~/common/widget/motion';
import { cubicOut, sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { targetPicture } from '../world/fishTypes';
import { specialTargets } from '../world/specialTargets';

const BOSS_CLIP = 'eff_1_8_ani';

/** Seconds for reading the banner. Then it moves aside for the targets. */
const READ = 1.2;
const ASIDE = { y: 400, scale: 0.55 };

/** Announces a boss or a special target when it appears. */
export class specialBossComing extends Component {
  redSkeletonNode!: Skeleton;
  skeletonNode!: Skeleton;

  override onLoad() {
    this.redSkeletonNode.setAnimation(0, 'boss_red_bg', true);
  }

  showWarning(type: number, level: string) {
    const { skeletonNode: banner } = this;
    AudioManager.playEffect('audio/boss_coming');
    showPicture(banner.part('boss'), targetPicture(type));
    setWords(banner.part('lv'), `Lv.${level}`);
    // Set on the banner, because the looping background has no last round.
    banner.onComplete = () => this.node.destroy();
    // Only special types are looked up in the table; those without a banner clip, and all others,
    // get the boss clip.
    banner.setAnimation(0, (isSpecial(type) && specialTargets[type].banner?.clip) || BOSS_CLIP);
    banner.node.runAction(sequence(wait(READ), to(0.3, ASIDE, cubicOut)));
  }
}
