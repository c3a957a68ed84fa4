import { SDKMgr } from '~/common/native/SDKMgr';
import { compareVersion } from '~/common/tool/format';
import { session } from '~/config/state';
import { log } from '~/engine/log';

/** Where an installation came from. */
export interface AppData {
  /** The channel through which the app was shared. */
  channelCode?: string;
  /** JSON with the `userId` of the player who shared it. */
  bindData?: string;
}

/** The SDK of the native side that remembers which link led to the installation. */
export interface InstallAttribution {
  init(): void;
  registerWakeUpHandler(handler: (appData: AppData) => void): void;
  /** Answers within so many seconds. */
  getInstall(seconds: number, handler: (appData: AppData) => void): void;
}

/** None in a browser; whoever starts the program inside a shell sets it. */
export const attribution: { sdk: InstallAttribution | null } = { sdk: null };

/** Asks who invited the player. It counts when the answer comes before the login in the hall. */
export function askForInviter() {
  const { sdk } = attribution;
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
