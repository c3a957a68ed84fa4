import { Component } from '~/engine/component';
import { view } from '~/engine/view';
import { AudioManager } from '../audio/AudioManager';
import { popIn } from '../widget/kit';

/**
 * The base of every popup. It plays the opening animation and the sounds, and closes the popup. Subclasses only set
 * what differs.
 */
export class PopupBaseLayer extends Component {
  /** Whether it opens with an animation. */
  isAni = false;
  /** Played when it opens; '' for none. */
  openingSound = 'audio/open';
  /** The player can't close it. The phone's back key then leaves the game. */
  mustStay = false;
  private isFinished = false;

  override beforeLoad() {
    const { node, isAni, openingSound } = this;
    node.setSize(view.width, view.height);
    // Only the panel moves, not the dimming around it.
    if (isAni) popIn(node.getChild('panel') ?? node);
    if (openingSound) AudioManager.playEffect(openingSound);
  }

  /** A click on the cross. */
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
