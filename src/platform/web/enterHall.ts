import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { HallConnection } from '~/common/net/connections';
import { serverTime } from '~/common/tool/serverTime';
import { loadScene } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { newUserInfo, session, type UserInfo } from '~/config/state';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';

declare module '~/engine/events' {
  interface Events {
    /** WeChat or the app's distribution channel was asked who the player is. He may answer minutes later. */
    signInBegun: undefined;
    /** He has agreed in WeChat, and the platform now signs him in. */
    signingIn: undefined;
  }
}

/** Whether this is the signed-in player. Some apps send his id as a text. */
const isKnown = (pid: number) => String(pid) === String(session.MyUserInfo.pid);

/** The sign-in that was begun last. */
let latest = {};

/**
 * Begins a sign-in, and returns a function that wraps its callbacks: as soon as another sign-in begins or the player
 * leaves, `otherwise` runs in their place. He must not land in an account that he has given up.
 */
export function beginSignIn() {
  const { MyUserInfo } = session;
  const own = {};
  latest = own;
  return <A extends unknown[]>(act: (...args: A) => void, otherwise = (..._: A) => {}) =>
    (...args: A) => {
      const isCurrent = latest === own && session.MyUserInfo === MyUserInfo;
      (isCurrent ? act : otherwise)(...args);
    };
}

/**
 * Lets a sign-in wait for the answer to its form. Returns a function that takes the handlers of all who wait, for when the
 * answer comes; or undefined if the form is already on its way, and must not be sent again. Players tap twice, and some
 * SDKs report them twice, but the platform may accept each token and SMS code only once.
 */
export function shareSignIn<H>(waiting: Map<string, H[]>, form: string, handlers: H): (() => H[]) | undefined {
  const sharing = waiting.get(form);
  if (sharing) {
    sharing.push(handlers);
    return undefined;
  }
  const all = [handlers];
  waiting.set(form, all);
  return () => {
    waiting.delete(form);
    return all;
  };
}

/**
 * Signs in a player. The app can do so at any time. If somebody else plays, the login scene opens first and forgets him:
 * otherwise hall and table would go on with the data of both.
 */
export function changePlayer(pid: number, signIn: () => void) {
  // The hall may have refused somebody else, whose name must not be sent with this login.
  if (!isKnown(pid)) AccountInfo.nickName = '';
  if (!AccountInfo.userInfoAccount || isKnown(pid)) {
    signIn();
    return;
  }
  session.isFastLogin = false;
  loadScene('login');
  clock.after(0, signIn);
}

/**
 * The last step of every sign-in on the platform: stores the session and connects to the hall server. `picture` is the
 * address of the player's own picture, if WeChat knows one.
 */
export function enterHall(
  host: string,
  sessionId: string | number,
  pid: number,
  known: Partial<UserInfo> = {},
  picture = '',
) {
  const isSame = isKnown(pid);
  // The hall may still be answering a login with an older session, or somebody else's.
  if (!isSame || !HallConnection.isIn) HallConnection.closeConnect();
  // Another player's data must not remain.
  if (!isSame) {
    const { loginType } = session.MyUserInfo;
    session.MyUserInfo = { ...newUserInfo(), loginType };
    AccountInfo.bindingInfo = false;
    session.WX_HEAD_URL = '';
  }
  if (picture) session.WX_HEAD_URL = picture;
  Object.assign(session.MyUserInfo, known, { pid });
  serverTime.learn(known.loginTime);
  session.SessionId = String(sessionId);
  AccountInfo.platformUserId = pid;
  // Sent late, so that listeners find the connection already being opened.
  bus.fireLater(HallEvent.LOGIN_SUCCESS);
  HallConnection.connectServer(host, settings.ServerPort);
}
