import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { createServer } from 'vite';
import { settings } from '~/config/settings';
import { browserPath } from './browserPath';
import { practice } from './practice';

/** Draws without a graphics processor, and allows sound without a touch. */
const FLAGS = ['--no-sandbox', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'];

/** Without a graphics processor, drawing time depends on the size. For tests that don't look at the picture. */
export const SMALL = { viewport: { width: 270, height: 480 } };

/** Milliseconds to wait for something in a page, also on a busy machine. */
const TIMEOUT = 120_000;

export interface OpenPage {
  page: Page;
  /** All errors and warnings of the page so far. */
  problems: string[];
  close(): Promise<void>;
}

/** Opens an address in a browser with the size and touch screen of a phone. */
export async function browse(address: string, options: BrowserContextOptions = {}): Promise<OpenPage> {
  const browser = await chromium.launch({ executablePath: await browserPath(), args: FLAGS });
  const context = await browser.newContext({ viewport: { width: 540, height: 960 }, hasTouch: true, ...options });
  context.setDefaultTimeout(TIMEOUT);
  const page = await context.newPage();
  const problems: string[] = [];
  page.on('pageerror', (error) => problems.push(error.stack || String(error)));
  page.on('console', (message) => {
    const { url } = message.location();
    if (message.type() === 'error' || message.type() === 'warning') problems.push(`${message.text()} ${url}`);
  });
  await page.goto(address);
  return { page, problems, close: () => browser.close() };
}

/** Opens a page of this project, served on a free port. */
export async function openPage(path: string, options?: BrowserContextOptions): Promise<OpenPage> {
  // Keeps the build's plugin from starting practice servers: the caller starts its own.
  process.env.VITEST ??= 'true';
  // Compiles the program while the browser starts.
  const warmup = { clientFiles: ['src/app/program.ts'] };
  const vite = await createServer({ server: { port: 0, hmr: false, watch: null, warmup }, logLevel: 'warn' });
  await vite.listen();
  const opened = await browse(new URL(path, vite.resolvedUrls!.local[0]).href, options);
  return {
    ...opened,
    async close() {
      await opened.close();
      await vite.close();
    },
  };
}

/** Opens the game, with its own practice servers on free ports. */
export async function openGame(path = '/', options?: BrowserContextOptions) {
  const servers = await practice();
  const { serverHost, ServerPort, customerService } = settings;
  process.env.VITE_SETTINGS = JSON.stringify({ serverHost, ServerPort, customerService });
  const opened = await openPage(path, options);
  return {
    ...opened,
    stopClock: servers.stopClock,
    async close() {
      await opened.close();
      await servers.close();
    },
  };
}
