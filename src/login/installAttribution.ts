import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { InvitationInfo } from '~/common/datamodel/hall/InvitationInfo';
import type { AppData } from '~/common/native/appShell';
import { SDKMgr } from '~/common/native/SDKMgr';
import { HallConnection } from '~/common/net/connections';
import { compareVersion } from '~/common/tool/format';
import { session } from '~/config/state';
import { attempt, log } from '~/engine/log';

/** Seconds that the app may take to find the inviter. */
const TIMEOUT = 10;

/** Asks the app who invited the player. The login in the hall then reports it. */
export function askForInviter() {
  const attribution = globalThis.appShell?.attribution;
  if (!attribution || !compareVersion(SDKMgr.getAppVersion(), '1.0.6')) return;
  attempt('install attribution', () => {
    attribution.init();
    attribution.registerWakeUpHandler(() => log.debug('opened through a shared link'));
    attribution.getInstall(TIMEOUT, takeInviter);
  });
}

function takeInviter({ channelCode, bindData }: AppData) {
  if (channelCode) session.SHARE_CHANNEL = channelCode;
  try {
    session.PARENT_ID = Number(JSON.parse(bindData || '{}').userId) || session.PARENT_ID;
  } catch {
    log.warn("the invitation's data can't be read");
  }
  reportInviter();
}

/** Reports a new player's inviter to the hall, if the app's answer came too late for the login. */
export function reportInviter() {
  const { PARENT_ID } = session;
  if (!HallConnection.isIn || !AccountInfo.isRegister || AccountInfo.namedInviter === PARENT_ID) return;
  AccountInfo.namedInviter = PARENT_ID;
  InvitationInfo.sendSignRequest(String(PARENT_ID));
}
