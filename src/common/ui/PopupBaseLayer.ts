import { game } from '~/config/state';
import { sequence, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { view } from '~/engine/view';
import { AudioManager } from '../audio/AudioManager';

/** The base of every popup: one way to open, and one way to close, which lets the queues of popups go on. */
export class PopupBaseLayer extends Component {
  /** Set by the hall's queue on a popup that it opened. */
  isAutoPopView = false;
  private isFinished = false;

  /** Covers the screen and pops in; called from `onLoad`. */
  p_begin(isAni = true, isOpenSXF = true) {
    const { node } = this;
    node.setSize(view.width, view.height);
    if (isAni) {
      // The dimming behind a panel keeps its size.
      const body = node.getChild('panel') ?? node;
      body.scale = 0.3;
      body.runAction(sequence(to(0.2, { scale: 1.1 }), to(0.1, { scale: 1 })));
    }
    if (isOpenSXF) AudioManager.playEffect('audio/open');
  }

  /** The cross. */
  onClickClose() {
    AudioManager.playEffect('audio/click');
    this.p_finish();
  }

  /** Closes the popup, once. The queues open their next one inside this call, but never on a scene that is going. */
  p_finish(isOpenSXF = true) {
    if (this.isFinished) return;
    this.isFinished = true;
    if (director.scene?.isValid !== false) {
      if (this.isAutoPopView) bus.fire('autoPopView');
      if (game.isGamePopView) bus.fire('gamePopView');
    }
    this.node.destroy();
    if (isOpenSXF) AudioManager.playEffect('audio/closed');
  }
}
