import {
  accessSync,
  constants,
  existsSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright-core';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

const isProgram = (file: string) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

function onPath() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return folders.flatMap((folder) => NAMES.map((name) => join(folder, name))).find(isProgram);
}

/** Chrome and Edge have a place of their own on each system, which is known to who can start them. */
async function installed() {
  for (const channel of ['chrome', 'msedge']) {
    const server = await chromium.launchServer({ channel }).catch(() => undefined);
    const path = server?.process().spawnfile;
    await server?.close();
    if (path) return path;
  }
  return undefined;
}

/** Where a machine says which fonts it has. */
const FONTS = '/etc/fonts';
/** A new version of the package goes without what the old one has unpacked. */
const UNPACKED = join(import.meta.dirname, '../../node_modules/@sparticuz/chromium/unpacked');

/** Unpacks the browser that a development package brings, which is made for Linux. */
async function unpacked() {
  const { TMPDIR } = process.env;
  // Told that it runs on a bare machine, the package unpacks the system libraries as well.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  // Left to itself, it brings fonts of its own, and none for Chinese.
  if (existsSync(FONTS)) process.env.FONTCONFIG_PATH ??= FONTS;
  // It knows no other place than the temporary folder.
  process.env.TMPDIR = UNPACKED;
  const { default: packed } = await import('@sparticuz/chromium');
  if (!existsSync(UNPACKED)) {
    // Put in place when it is whole: whoever is cut off leaves nothing that others would take for a browser.
    const part = mkdtempSync(`${UNPACKED}-`);
    process.env.TMPDIR = part;
    await packed.executablePath();
    const fonts = join(part, 'fonts/fonts.conf');
    writeFileSync(fonts, readFileSync(fonts, 'utf8').replaceAll('/tmp', UNPACKED));
    try {
      renameSync(part, UNPACKED);
    } catch {
      // Another run was faster.
      rmSync(part, { recursive: true });
    }
  }
  if (TMPDIR) process.env.TMPDIR = TMPDIR;
  else delete process.env.TMPDIR;
  return join(UNPACKED, 'chromium');
}

/** The browser named in `CHROMIUM_PATH`, or one that this machine has, else the one of a development package. */
export const browserPath = async () =>
  process.env.CHROMIUM_PATH || onPath() || (await installed()) || (await unpacked());

/** Before all tests: finds the browser, or unpacks it, once for them all. */
export async function setup() {
  process.env.CHROMIUM_PATH = await browserPath();
}
