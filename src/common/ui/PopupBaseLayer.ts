import { Component } from '~/engine/component';
import { view } from '~/engine/view';
import { AudioManager } from '../audio/AudioManager';
import { popIn } from '../widget/kit';

/**
 * The base of every popup: it opens by itself, with a sound, and has one way to close. A popup only says how it differs.
 */
export class PopupBaseLayer extends Component {
  /** Whether it pops in. */
  isAni = false;
  /** Heard as it opens; '' for none. */
  openingSound = 'audio/open';
  private isFinished = false;

  override beforeLoad() {
    const { node, isAni, openingSound } = this;
    node.setSize(view.width, view.height);
    // The dimming behind a panel keeps its size.
    if (isAni) popIn(node.getChild('panel') ?? node);
    if (openingSound) AudioManager.playEffect(openingSound);
  }

  /** The cross. */
  onClickClose() {
    this.p_finish();
  }

  /** Closes the popup, once. */
  p_finish(isOpenSXF = true) {
    if (this.isFinished) return;
    this.isFinished = true;
    this.node.destroy();
    if (isOpenSXF) AudioManager.playEffect('audio/closed');
  }
}
