import { settings } from '~/config/settings';
import { attempt, log } from '~/engine/log';
import { ports } from '~/engine/ports';
import { PlatformHelper } from './native';
import { SDKMgr } from './SDKMgr';

/** Whether the text really is in the clipboard now: a page may be refused. */
export async function copyText(text: string): Promise<boolean> {
  if (!PlatformHelper.isNativeAndroid()) return ports.copyText(text);
  SDKMgr.callToolMethod('setClipboard', 'V', text);
  return true;
}

export async function pasteText(): Promise<string> {
  return PlatformHelper.isNativeAndroid() ? SDKMgr.callToolMethod('getClipboard', 'S') : ports.pasteText();
}

/** On phones that can. */
export function vibrate(seconds: number) {
  if (PlatformHelper.isNativeAndroid()) SDKMgr.callToolMethod('vibrate', 'V', String(1000 * seconds));
  else ports.vibrate(seconds);
}

/** Whether the app has done something that a page can only try: it may not have the way, or fail. */
function isDoneByApp(what: 'openAddress' | 'endApp', url = '') {
  return attempt(`appShell.${what}`, () => {
    const { appShell } = globalThis;
    appShell?.[what]?.(url);
    return Boolean(appShell?.[what]);
  });
}

/** Addresses come from outside, and some kinds of them run as a program. */
const PAGE = /^https?:\/\//i;

export function openAddress(url: string) {
  if (!PAGE.test(url)) {
    log.warn('no address of a page');
    return;
  }
  if (!isDoneByApp('openAddress', url)) ports.openAddress(url);
}

/** An app that can't be ended from here runs on: whoever must not go on stays where he is. */
export function endApp() {
  if (!isDoneByApp('endApp') && !settings.isNative) ports.endApp();
}
