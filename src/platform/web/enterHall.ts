import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { HallConnection } from '~/common/net/connections';
import { serverTime } from '~/common/tool/serverTime';
import { settings } from '~/config/settings';
import { newUserInfo, session, type UserInfo } from '~/config/state';
import { bus } from '~/engine/events';

/** The last step of every sign-in on the platform: stores the session and connects to the hall server. */
export function enterHall(host: string, sessionId: string, pid: number, known: Partial<UserInfo> = {}) {
  // Another player's data must not remain.
  if (pid !== session.MyUserInfo.pid) {
    const { loginType } = session.MyUserInfo;
    session.MyUserInfo = { ...newUserInfo(), loginType };
    AccountInfo.bindingInfo = false;
  }
  Object.assign(session.MyUserInfo, known, { pid });
  serverTime.learn(known.loginTime);
  session.SessionId = sessionId;
  AccountInfo.platformUserId = pid;
  // Sent late, so that listeners find the connection already being opened.
  bus.fireLater(HallEvent.LOGIN_SUCCESS);
  HallConnection.connectServer(host, settings.ServerPort);
}
