import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import {
  type AnswerHandler,
  type FormAnswer,
  HttpHelper,
  isDone,
  NO_ANSWER,
  SIGN_IN_TIMEOUT,
  serviceUrl,
} from '~/common/net/HttpHelper';
import { showTips } from '~/common/ui/screens';
import { hosts, session, WECHAT } from '~/config/state';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { beginSignIn, changePlayer, enterHall } from './enterHall';
import { messageOf, pidOf, WebHttpHelper } from './WebHttpHelper';

/** The player's data after a sign-in through a "/service" path. */
export interface LoginEvent {
  userID: number;
  nickName: string;
  sessionID: string | number;
  isBindMobile: boolean;
  bindPhoneNumber: string;
}

// Callbacks of the web platform, of WeChat and of the app

export function onUnitedPlatFormLoginSuccess(event: LoginEvent) {
  // Like the answers to other sign-ins, "0" says that he has none.
  const phoneNumber = event.isBindMobile ? event.bindPhoneNumber : '0';
  changePlayer(event.userID, () => {
    AccountInfo.nickName = event.nickName;
    enterHall(hosts.ServerHost, event.sessionID, event.userID, { phoneNumber });
    // Comes last, because its listeners read the data that was set above.
    AccountInfo.setBindingInfo(event.isBindMobile);
  });
}

export function onUnitedPlatFormLoginFailed(message?: string) {
  if (message) showTips(message);
  bus.fireLater(HallEvent.LOGIN_FAIL);
}

interface WechatUser {
  openid: string;
  unionid?: string;
  nickname?: string;
  headimgurl?: string;
}
type WechatLoginAnswer = FormAnswer & {
  session: string | number;
  pid: string | number;
  loginSign?: string | number;
  loginTime?: number;
};

/** Signs a player in on the web platform with his WeChat account. */
export function onUnitedPlatFormWechatData(user: WechatUser) {
  const { APP_ID: appId, APP_CHANNEL: channel, imei: m } = session;
  const { unionid = '', nickname = '' } = user;
  const fields = { unionid, m, selfId: '1', appId, channel, openid: user.openid };
  const useAnswer: AnswerHandler<WechatLoginAnswer> = (ok, answer) => {
    if (!ok || !isDone(answer)) {
      onUnitedPlatFormLoginFailed(messageOf(answer));
      return;
    }
    // Some platforms send a token, with which he can sign in again as with any other account.
    const { loginSign = '', loginTime = 0 } = answer;
    const known = { loginType: WECHAT, loginSign: String(loginSign), loginTime, wechatAccount: user.openid };
    const pid = pidOf(answer.pid);
    changePlayer(pid, () => {
      AccountInfo.nickName = nickname;
      enterHall(hosts.FIXED_IP_ADRESS, answer.session, pid, known, user.headimgurl);
    });
  };
  // Made before the pause, in which somebody else may sign in.
  const ifLatest = beginSignIn();
  const handlers = [ifLatest(useAnswer), ifLatest(() => onUnitedPlatFormLoginFailed(NO_ANSWER))] as const;
  clock.after(0.1, () => HttpHelper.post(serviceUrl('/login_wx.php'), fields, ...handlers, SIGN_IN_TIMEOUT));
}

/** The app has bound a phone number. */
export function onUnitedPlatFormBindPhoneResult({ resultCode }: { resultCode: number | string }) {
  if (Number(resultCode) !== 1) return;
  bus.fireLater(HallEvent.BING_PHONE_SUCCESS);
  AccountInfo.setBindingInfo(true);
  session.MyUserInfo.loginType = 2;
}

const PASSWORD_FOUND = 4;

/** The app has carried out a command. */
export function onUnitedPlatFormAppCommandResult(result?: { code: number; cmd: number }) {
  if (result?.code === 1 && result.cmd === PASSWORD_FOUND) bus.fireLater(HallEvent.FIND_ACCOUNT_PWD_SUCCESS);
}

/** Gets a new session for the player who is signing in, after the hall has refused the old one. */
export function quickstartLogin() {
  const { pid, loginSign } = session.MyUserInfo;
  if (loginSign) WebHttpHelper.requestQuestLogin(pid, loginSign);
}
