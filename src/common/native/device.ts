import { settings } from '~/config/settings';
import { attempt, log } from '~/engine/log';
import { ports } from '~/engine/ports';
import { PlatformHelper } from './native';
import { SDKMgr } from './SDKMgr';

/** Copies a text to the clipboard. False if the browser refused. */
export async function copyText(text: string): Promise<boolean> {
  if (!PlatformHelper.isNativeAndroid()) return ports.copyText(text);
  SDKMgr.callToolMethod('setClipboard', 'V', text);
  return true;
}

export async function pasteText(): Promise<string> {
  return PlatformHelper.isNativeAndroid() ? SDKMgr.callToolMethod('getClipboard', 'S') : ports.pasteText();
}

/** Vibrates, on phones that can. */
export function vibrate(seconds: number) {
  if (PlatformHelper.isNativeAndroid()) SDKMgr.callToolMethod('vibrate', 'V', String(1000 * seconds));
  else ports.vibrate(seconds);
}

/** Lets the app do it. False if it can't, so that the page has to try. */
function isDoneByApp(what: 'openAddress' | 'endApp', url = '') {
  return attempt(`appShell.${what}`, () => {
    const { appShell } = globalThis;
    appShell?.[what]?.(url);
    return Boolean(appShell?.[what]);
  });
}

/** Addresses come from outside, and other kinds than these could run code. */
const PAGE = /^https?:\/\//i;

export function openAddress(url: string) {
  if (!PAGE.test(url)) {
    log.warn('openAddress: only web pages can be opened');
    return;
  }
  if (!isDoneByApp('openAddress', url)) ports.openAddress(url);
}

/** Ends the app. Where that is impossible the game stays open. */
export function endApp() {
  if (!isDoneByApp('endApp') && !settings.isNative) ports.endApp();
}
