import { SDKMgr } from '~/common/native/SDKMgr';
import { loadScene, showPopNormalWindow } from '~/common/ui/screens';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';

/** Seconds in which the player can read why he has to sign in again. */
export const READING_TIME = 3;

/** Returns to the login scene, which then doesn't sign in by itself. That scene closes the connections. */
export function signOut() {
  session.isFastLogin = false;
  SDKMgr.getSDK('GismSDK')?.exitGame();
  loadScene('login');
}

/** The same when the player wants to change the account. It also signs him out of the customer service's chat. */
export function changeAccount() {
  SDKMgr.getSDK('live800')?.kfLoginOut();
  signOut();
}

/** The same when the account is used on another device. The login scene then shows a message about it. */
export function signOutElsewhere() {
  signOut();
  clock.after(0, () =>
    showPopNormalWindow({ contentText: '您的账号已在其他设备登录，请重新登录！', rightBtnText: '确定' }),
  );
}
