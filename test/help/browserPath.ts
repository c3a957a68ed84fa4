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

/** Chrome or Edge, where this system usually installs them. Starting one reveals its path. */
async function installed() {
  for (const channel of ['chrome', 'msedge']) {
    const server = await chromium.launchServer({ channel }).catch(() => undefined);
    const path = server?.process().spawnfile;
    await server?.close();
    if (path) return path;
  }
  return undefined;
}

/** The folder that lists this machine's fonts. */
const FONTS = '/etc/fonts';
/** Inside the package, so that a new version starts without the old files. */
const UNPACKED = join(import.meta.dirname, '../../node_modules/@sparticuz/chromium/unpacked');

/** Unpacks the browser of a development package, which is made for Linux. */
async function unpacked() {
  const { TMPDIR } = process.env;
  // With this variable the package also unpacks the system libraries.
  process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x';
  // Otherwise the package uses its own fonts, which have no Chinese characters.
  if (existsSync(FONTS)) process.env.FONTCONFIG_PATH ??= FONTS;
  // The package unpacks into the temporary folder only.
  process.env.TMPDIR = UNPACKED;
  const { default: packed } = await import('@sparticuz/chromium');
  if (!existsSync(UNPACKED)) {
    // Unpacked elsewhere and moved when complete, so that an aborted run leaves no half browser.
    const part = mkdtempSync(`${UNPACKED}-`);
    process.env.TMPDIR = part;
    await packed.executablePath();
    const fonts = join(part, 'fonts/fonts.conf');
    writeFileSync(fonts, readFileSync(fonts, 'utf8').replaceAll('/tmp', UNPACKED));
    try {
      renameSync(part, UNPACKED);
    } catch {
      // Another run has moved its copy first.
      rmSync(part, { recursive: true });
    }
  }
  if (TMPDIR) process.env.TMPDIR = TMPDIR;
  else delete process.env.TMPDIR;
  return join(UNPACKED, 'chromium');
}

/** The browser in `CHROMIUM_PATH`, an installed one, or that of the development package. */
export async function browserPath() {
  const path = process.env.CHROMIUM_PATH || onPath() || (await installed());
  if (path) return path;
  if (process.platform === 'linux' && process.arch === 'x64') return unpacked();
  throw new Error('No browser found. Install Chrome, or set CHROMIUM_PATH to the program of another Chromium.');
}

/** Runs before all tests: finds or unpacks the browser once for all of them. Only tests that need one fail without it. */
export async function setup() {
  process.env.CHROMIUM_PATH = await browserPath().catch(() => '');
}
