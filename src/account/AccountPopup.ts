import { AudioManager } from '~/common/audio/AudioManager';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';

/** The base of the forms for accounts. They stay until they are closed, or until the scene changes. */
export class AccountPopup extends PopupBaseLayer {
  override onLoad() {
    this.p_begin(true, false);
  }

  override onClickClose() {
    AudioManager.playEffect('audio/click');
    this.node.destroy();
  }
}
