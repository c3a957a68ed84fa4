import { isIos } from '~/config/settings';
import { clock } from '~/engine/clock';
import { capture } from './capture';
import { PlatformHelper } from './native';
import { SDKMgr } from './SDKMgr';

/** Seconds that the phone may take to report a saved picture. Some apps never do. */
const TIMEOUT = 3;

/** The phone's album. */
export const album = {
  /** Called with the result for the picture that is being saved. */
  onSaved: (_isSaved: boolean) => {},

  init: () => SDKMgr.onRegisterCallback('saveTextureCallback', 'album', 'saveCallback'),

  saveCallback(result: number | string) {
    this.onSaved(Number(result) === 0);
  },

  /**
   * Saves a picture of the screen in the album. Resolves with the result, or with undefined if the phone reports none.
   */
  saveScreen(name: string) {
    const outcome = new Promise<boolean | undefined>((resolve) => {
      this.onSaved = resolve;
      clock.after(TIMEOUT, () => resolve(undefined));
    });
    capture(name).then((path) => {
      if (!path) this.onSaved(false);
      else if (isIos()) PlatformHelper.callClassMethod('AppController', 'saveTextureToLocal:', 'V', path);
      else SDKMgr.callShellMethod('saveTextureToLocal', 'V', path);
    });
    return outcome;
  },
};
