import { isIos } from '~/config/settings';
import { clock, type Timer } from '~/engine/clock';
import { showTips } from '../ui/screens';
import { capture } from './capture';
import { PlatformHelper } from './native';
import { SDKMgr } from './SDKMgr';

/** Seconds until the player is told where to look. Some apps never report a result. */
const PATIENCE = 3;

/** The phone's album. */
export const album = {
  /** Set while a result may come. That may take long: some phones first ask the player for permission. */
  silence: undefined as Timer | undefined,

  init: () => SDKMgr.onRegisterCallback('saveTextureCallback', 'album', 'saveCallback'),

  saveCallback(result: number | string) {
    this.showResult(Number(result) === 0);
  },

  /** Saves a picture of the screen in the album, and shows the player the result. */
  async saveScreen(name: string) {
    this.silence?.cancel();
    this.silence = clock.after(PATIENCE, () => showTips('未收到保存结果，请到相册中查看！'));
    const path = await capture(name);
    if (!path) this.showResult(false);
    else if (isIos()) PlatformHelper.callClassMethod('AppController', 'saveTextureToLocal:', 'V', path);
    else SDKMgr.callShellMethod('saveTextureToLocal', 'V', path);
  },

  showResult(isSaved: boolean) {
    if (!this.silence) return;
    this.silence.cancel();
    this.silence = undefined;
    showTips(isSaved ? '保存相册成功' : '保存相册失败');
  },
};
