import { AudioManager } from '~/common/audio/AudioManager';
import { setWords, showPicture } from '~/common/widget/motion';
import { Component } from '~/engine/component';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { drawingOf } from '../world/fishTypes';

/** The names of the bosses, by type. */
const NAMES: Record<number, string | undefined> = {
  21: '金猪来袭',
  28: '古龙来袭',
  29: '机械蟹来袭',
  30: '世界首领',
  31: '凤凰来袭',
  34: '宝藏来袭',
};

/** A warning that darkens the whole screen and calls the boss by its name. */
export class BossWarningLayer extends Component {
  edge!: Skeleton;
  band!: Skeleton;

  init(fishType: number) {
    const { edge, band } = this;
    AudioManager.playEffect('audio/boss_coming');
    showPicture(band.part('boss'), drawingOf(fishType));
    setWords(band.part('words'), NAMES[fishType] ?? '');
    edge.setAnimation(0, 'boss_red_bg', true);
    band.onComplete = () => this.deleteNode();
    band.setAnimation(0, 'eff_1_8_ani');
  }

  deleteNode() {
    this.node.destroy();
  }
}
