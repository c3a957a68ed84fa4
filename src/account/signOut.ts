import { SDKMgr } from '~/common/native/SDKMgr';
import { loadScene, showPopNormalWindow } from '~/common/ui/screens';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';

/** Back to the login, where nobody is signed in by himself. The connections stay; the login scene closes them. */
export function signOut() {
  session.isFastLogin = false;
  SDKMgr.getSDK('GismSDK')?.exitGame();
  loadScene('login');
}

/** The same for a player who wants to: the customer service forgets who he was. */
export function changeAccount() {
  SDKMgr.getSDK('live800')?.kfLoginOut();
  signOut();
}

/** The same for a player whose account is now used elsewhere: the login tells him. */
export function signOutElsewhere() {
  signOut();
  clock.after(0, () =>
    showPopNormalWindow({ contentText: '您的账号已在其他设备登录，请重新登录！', rightBtnText: '确定' }),
  );
}
