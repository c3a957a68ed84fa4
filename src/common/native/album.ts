import { isIos } from '~/config/settings';
import { clock } from '~/engine/clock';
import { capture } from './capture';
import { PlatformHelper } from './native';
import { SDKMgr } from './SDKMgr';

/** Seconds for the phone to save a picture: it may ask the player first. */
const PATIENCE = 20;

/** The phone's album. */
export const album = {
  /** Hears what became of the picture that is being saved. */
  told: (_isSaved: boolean) => {},

  init: () => SDKMgr.onRegisterCallback('saveTextureCallback', 'album', 'saveCallback'),

  saveCallback(result: number | string) {
    this.told(Number(result) === 0);
  },

  /** Puts a picture of the screen into it, and says whether it is there; nothing when the phone doesn't tell. */
  saveScreen(name: string) {
    const outcome = new Promise<boolean | undefined>((resolve) => {
      this.told = resolve;
      clock.after(PATIENCE, () => resolve(undefined));
    });
    capture(name).then((path) => {
      if (!path) this.told(false);
      else if (isIos()) PlatformHelper.callClassMethod('AppController', 'saveTextureToLocal:', 'V', path);
      else SDKMgr.callShellMethod('saveTextureToLocal', 'V', path);
    });
    return outcome;
  },
};
