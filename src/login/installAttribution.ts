import type { AppData } from '~/common/native/appShell';
import { SDKMgr } from '~/common/native/SDKMgr';
import { compareVersion } from '~/common/tool/format';
import { session } from '~/config/state';
import { log } from '~/engine/log';

/** Asks who invited the player. It counts when the answer comes before the login in the hall. */
export function askForInviter() {
  const sdk = globalThis.appShell?.attribution;
  if (!sdk || !compareVersion(SDKMgr.getAppVersion(), '1.0.6')) return;
  sdk.init();
  sdk.registerWakeUpHandler(() => log.debug('woken by a shared link'));
  sdk.getInstall(10, takeInviter);
}

function takeInviter({ channelCode, bindData }: AppData) {
  if (channelCode) session.SHARE_CHANNEL = channelCode;
  try {
    session.PARENT_ID = Number(JSON.parse(bindData || '{}').userId) || session.PARENT_ID;
  } catch {
    log.warn('unreadable data of an invitation');
  }
}
