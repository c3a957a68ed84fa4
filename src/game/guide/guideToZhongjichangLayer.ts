import { AudioManager } from '~/common/audio/AudioManager';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';

/** Announces that the cannon has unlocked the next room, and leads there. */
export class guideToZhongjichangLayer extends PopupBaseLayer {
  private goOn = () => {};

  override onLoad() {
    AudioManager.playEffect('audio/guide_newmap');
  }

  setData(goOn: () => void) {
    this.goOn = goOn;
  }

  onClickGo() {
    this.goOn();
    this.p_finish();
  }
}
