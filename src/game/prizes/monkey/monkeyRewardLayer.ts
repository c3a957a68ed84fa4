import { AudioManager } from '~/common/audio/AudioManager';
import { setWords, showPicture } from '~/common/widget/motion';
import { Component } from '~/engine/component';
import type { Skeleton } from '~/engine/widgets/skeleton';

/** A small panel in the sky that shows the win of the guessing game for three seconds. */
export class monkeyRewardLayer extends Component {
  skeleton!: Skeleton;

  initData(count: number) {
    const { skeleton } = this;
    showPicture(skeleton.part('plane'), 'eff_planes/plane_0112');
    setWords(skeleton.part('number'), `x${count}`);
    skeleton.onComplete = () => this.node.destroy();
    skeleton.setAnimation(0, 'jiesuan');
    AudioManager.playEffect('audio/big_dead');
  }
}
