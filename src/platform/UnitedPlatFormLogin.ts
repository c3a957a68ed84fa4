import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { HttpHelper, isDone, serviceUrl } from '~/common/net/HttpHelper';
import { SDKMgr } from '~/common/sdk/SDKMgr';
import { showTips } from '~/common/tool/ui';
import { hosts, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { enterHall } from './enterHall';
import { tell, WebHttpHelper } from './WebHttpHelper';

/** What a sign-in through the service family tells of the player. */
export interface LoginEvent {
  userID: number;
  nickName: string;
  sessionID: string;
  isBindMobile: boolean;
  bindPhoneNumber: string;
}

/** The names by which the login scene and the app's shell start a sign-in or a binding. */
export const {
  requestVisitorLogin: sendRegisterFast,
  requestPhoneLogin: PlatFromPhoneLogin,
  requestBindphoneSms: PlatformPhoneBindCheckCode,
  requestBindPhone: PlatformBindPhone,
} = WebHttpHelper;

export const wechatLogin = () => SDKMgr.getSDK('wechat')?.wxLogin();

export function onUnitedPlatFormLoginSuccess(event: LoginEvent) {
  const { isBindMobile: isBindPhone, bindPhoneNumber: phoneNumber } = event;
  // The token of an earlier sign-in is another player's.
  Object.assign(session.MyUserInfo, { isBindPhone, phoneNumber, loginSign: '' });
  AccountInfo.nickName = event.nickName;
  AccountInfo.setBindingInfo(isBindPhone);
  enterHall(event.sessionID, event.userID, hosts.ServerHost);
}

export function onUnitedPlatFormLoginFailed(message?: string) {
  if (message) showTips(message);
  bus.fireLater(HallEvent.LOGIN_FAIL);
}

/** Signs in on the web platform whom WeChat has named. */
export function onUnitedPlatFormWechatData(user: { openid: string; unionid: string; nickname: string }) {
  const { APP_ID: appId, APP_CHANNEL: channel, imei: m } = session;
  const fields = { unionid: user.unionid, m, selfId: '1', appId, channel, openid: user.openid };
  clock.after(0.1, () =>
    HttpHelper.post<{ code: number | string; msg?: string; session: string; pid: number }>(
      serviceUrl('/login_wx.php'),
      fields,
      (ok, answer) => {
        if (!ok) return;
        if (!isDone(answer)) tell(answer);
        else {
          session.MyUserInfo.loginSign = '';
          AccountInfo.nickName = user.nickname;
          enterHall(answer.session, answer.pid, hosts.FIXED_IP_ADRESS);
        }
      },
    ),
  );
}

/** Gets a new session for the player who is signing in, when the hall did not take his old one. */
export function quickstartLogin() {
  const { loginSign } = session.MyUserInfo;
  if (loginSign) WebHttpHelper.requestQuestLogin(session.pid, loginSign);
}
