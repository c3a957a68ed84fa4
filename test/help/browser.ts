import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { createServer } from 'vite';
import { settings } from '~/config/settings';
import { browserPath } from './browserPath';
import { practice } from './practice';

/** Draws without a graphics processor, and lets sound start by itself. */
const FLAGS = ['--no-sandbox', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'];

/** Drawing without a graphics processor takes as long as there are points: a test that looks at none takes few. */
export const SMALL = { viewport: { width: 270, height: 480 } };

/** Milliseconds in which a page has to do what is awaited, also on a busy machine. */
const PATIENCE = 120_000;

export interface OpenPage {
  page: Page;
  /** What the page has complained about so far. */
  problems: string[];
  close(): Promise<void>;
}

/** Opens an address in a browser, as on a phone. */
export async function browse(address: string, options: BrowserContextOptions = {}): Promise<OpenPage> {
  const browser = await chromium.launch({ executablePath: await browserPath(), args: FLAGS });
  const context = await browser.newContext({ viewport: { width: 540, height: 960 }, hasTouch: true, ...options });
  context.setDefaultTimeout(PATIENCE);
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

/** Opens a page of this folder, served on a free port. */
export async function openPage(path: string, options?: BrowserContextOptions): Promise<OpenPage> {
  // Whoever opens a page here brings the servers that it needs: the build's own plugin starts none.
  process.env.VITEST ??= 'true';
  // The program is put together while the browser starts.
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

/** Opens the game, with practice servers of its own on free ports. */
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
