import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

const isProgram = (file: string) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

/** Where a machine says which fonts it has. */
const FONTS = '/etc/fonts';

/** The browser named in `CHROMIUM_PATH`, or the one on the PATH, else the one that a development package brings. */
export async function browserPath() {
  const files = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => NAMES.map((name) => join(folder, name)));
  const found = process.env.CHROMIUM_PATH || files.find(isProgram);
  if (found) return found;
  // Told that it runs on a bare machine, the package unpacks the system libraries as well.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  // Left to itself, it brings fonts of its own, and none for Chinese.
  if (existsSync(FONTS)) process.env.FONTCONFIG_PATH ??= FONTS;
  const { default: packed } = await import('@sparticuz/chromium');
  return packed.executablePath();
}

/** Before all tests: finds the browser, or unpacks it, once for them all. */
export async function setup() {
  process.env.CHROMIUM_PATH = await browserPath();
}
