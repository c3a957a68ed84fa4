import { settings } from '~/config/settings';
import { log } from '~/engine/log';
import { ports } from '~/engine/ports';

/** Saves a picture of the screen in the app's folder and returns its path; undefined if that failed. */
export async function capture(fileName: string): Promise<string | undefined> {
  if (!settings.isNative) {
    log.debug('platform is node native');
    return undefined;
  }
  try {
    const picture = await ports.takePicture();
    const bytes = picture && new Uint8Array(await picture.arrayBuffer());
    const path = bytes && (await globalThis.appShell?.saveFile?.(`${fileName}.png`, bytes));
    if (!path) throw new Error('nothing was saved');
    log.debug('save image data success, file:', path);
    return path;
  } catch (error) {
    log.error('save image data failed!', error);
    return undefined;
  }
}
