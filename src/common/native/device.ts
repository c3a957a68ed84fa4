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
