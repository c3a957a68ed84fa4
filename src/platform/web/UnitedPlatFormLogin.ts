import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { type FormAnswer, HttpHelper, isDone, serviceUrl } from '~/common/net/HttpHelper';
import { showTips } from '~/common/ui/screens';
import { hosts, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { enterHall } from './enterHall';
import { showMessage, WebHttpHelper } from './WebHttpHelper';

/** The player's data after a sign-in through a "/service" path. */
export interface LoginEvent {
  userID: number;
  nickName: string;
  sessionID: string;
  isBindMobile: boolean;
  bindPhoneNumber: string;
}

// Callbacks of the web platform, of WeChat and of the app

export function onUnitedPlatFormLoginSuccess(event: LoginEvent) {
  AccountInfo.nickName = event.nickName;
  enterHall(hosts.ServerHost, event.sessionID, event.userID, { phoneNumber: event.bindPhoneNumber });
  // Comes last, because its listeners read the data that was set above.
  AccountInfo.setBindingInfo(event.isBindMobile);
}

export function onUnitedPlatFormLoginFailed(message?: string) {
  if (message) showTips(message);
  bus.fireLater(HallEvent.LOGIN_FAIL);
}

/** The `loginType` of a player who signed in with WeChat. */
const WECHAT = 3;

/** Signs a player in on the web platform with his WeChat account. */
export function onUnitedPlatFormWechatData(user: { openid: string; unionid: string; nickname: string }) {
  const { APP_ID: appId, APP_CHANNEL: channel, imei: m } = session;
  const fields = { unionid: user.unionid, m, selfId: '1', appId, channel, openid: user.openid };
  clock.after(0.1, () =>
    HttpHelper.post<FormAnswer & { session: string; pid: number; loginSign?: string; loginTime?: number }>(
      serviceUrl('/login_wx.php'),
      fields,
      (ok, answer) => {
        if (!ok) return;
        if (!isDone(answer)) showMessage(answer);
        else {
          AccountInfo.nickName = user.nickname;
          // With this token he can sign in again, as with any other account.
          const { loginSign = '', loginTime = 0 } = answer;
          const known = { loginType: WECHAT, loginSign, loginTime, wechatAccount: user.openid };
          enterHall(hosts.FIXED_IP_ADRESS, answer.session, answer.pid, known);
        }
      },
    ),
  );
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
