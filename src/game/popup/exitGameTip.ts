/*
 * Words its text from two counters in the shared game state and passes a confirmed exit to the
 * room received by init. Without that room the exit button merely closes the popup.
 */
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { golden } from '~/common/widget/look';
import { game } from '~/config/state';
import type { RichText } from '~/engine/widgets/richText';
import type { gameLayer } from '../gameLayer';

/** Asks whether the player really wants to leave, and reminds him of his red envelopes. */
export class exitGameTip extends PopupBaseLayer {
  text!: RichText;
  private room?: gameLayer;

  init(room: gameLayer) {
    this.room = room;
  }

  override onLoad() {
    const { getHongBao, needPaoCount } = game;
    // With 12 shots to go the text names the 12; at 0 it speaks of an envelope waiting to be
    // claimed.
    this.text.text =
      needPaoCount > 0
        ? `报告机长！您本场已获得${golden(getHongBao)}红包券,只要再累计${golden(needPaoCount)}炮，就能再领取红包券了哦~`
        : '报告机长！您有一个待领取红包还未领取不要忘记领取哦~';
  }

  onClickExit() {
    this.room?.exitGame();
    this.p_finish();
  }

  onClickContinue() {
    this.onClickClose();
  }
}
