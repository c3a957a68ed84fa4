import { game } from '~/config/state';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { view } from '~/engine/view';
import { AudioManager } from '../audio/AudioManager';
import { popIn } from '../widget/kit';

declare module '~/engine/events' {
  interface Events {
    /** A popup is closed that the room's queue waited for. */
    gamePopView: undefined;
  }
}

/**
 * The base of every popup: it opens by itself, with a sound, and has one way to close, which lets the room's queue of
 * popups go on. A popup only says how it differs.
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

  /** Closes the popup, once. The queue opens its next one inside this call, but never on a scene that is going. */
  p_finish(isOpenSXF = true) {
    if (this.isFinished) return;
    this.isFinished = true;
    if (game.isGamePopView && director.scene?.isValid !== false) bus.fire('gamePopView');
    this.node.destroy();
    if (isOpenSXF) AudioManager.playEffect('audio/closed');
  }
}
