import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import chromiumPackage from '@sparticuz/chromium';
import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { createServer } from 'vite';
import { settings } from '~/config/settings';
import { practice } from './practice';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
/** Draws without a graphics processor, and lets sound start by itself. */
const FLAGS = ['--no-sandbox', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'];

const isProgram = (file: string) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

/** The browser named in `CHROMIUM_PATH`, or the one on the PATH, else the one that a development package brings. */
export async function browserPath() {
  const files = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => NAMES.map((name) => join(folder, name)));
  return process.env.CHROMIUM_PATH || files.find(isProgram) || (await chromiumPackage.executablePath());
}

export interface OpenGame {
  page: Page;
  /** What the page has complained about so far. */
  problems: string[];
  close(): Promise<void>;
}

/** Starts practice servers and the page on free ports, and opens it in a browser as on a phone. */
export async function openGame(path = '/', options: BrowserContextOptions = {}): Promise<OpenGame> {
  const servers = await practice();
  const { serverHost, updateHost, ServerPort } = settings;
  // These servers are the page's: the build's own plugin starts no second set.
  process.env.VITEST ??= 'true';
  process.env.VITE_SETTINGS = JSON.stringify({ serverHost, updateHost, ServerPort });
  const vite = await createServer({ server: { port: 0, hmr: false, watch: null }, logLevel: 'warn' });
  await vite.listen();
  const browser = await chromium.launch({ executablePath: await browserPath(), args: FLAGS });
  const context = await browser.newContext({ viewport: { width: 540, height: 960 }, hasTouch: true, ...options });
  const page = await context.newPage();
  const problems: string[] = [];
  page.on('pageerror', (error) => problems.push(String(error.stack)));
  page.on('console', (message) => {
    if (message.type() === 'error' || message.type() === 'warning') problems.push(message.text());
  });
  await page.goto(new URL(path, vite.resolvedUrls!.local[0]).href);
  return {
    page,
    problems,
    async close() {
      await browser.close();
      await vite.close();
      await servers.close();
    },
  };
}
