import { createReadStream, existsSync, mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';
import { createGzip } from 'node:zlib';
import type { Page } from 'playwright-core';
import { build, type Plugin } from 'vite';
import { settings } from '~/config/settings';
import { browse } from '../../test/help/browser';
import { practice } from '../../test/help/practice';

const VISITS = 5;
/** A cheap phone on a poor line: how much slower its processor is, bytes a second, and milliseconds. */
const SLOWER = 4;
const LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 };

const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.svg': 'image/svg+xml' };

/** Serves a build as a host on the web does: compressed, and files with a hash in their names for ever. */
async function serve(folder: string) {
  const asked: string[] = [];
  const server = createServer(({ url = '/' }, response) => {
    asked.push(url);
    const path = new URL(url, 'http://localhost').pathname;
    const file = join(folder, path === '/' ? 'index.html' : path);
    if (!existsSync(file)) return response.writeHead(404).end();
    response.writeHead(200, {
      'Content-Type': TYPES[extname(file)] ?? 'text/plain',
      'Content-Encoding': 'gzip',
      'Cache-Control': path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
    });
    return createReadStream(file).pipe(createGzip()).pipe(response);
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const address = `http://localhost:${(server.address() as AddressInfo).port}/`;
  return { address, asked, close: () => server.close() };
}

/** Lets the bench see which scene runs. */
const expose: Plugin = {
  name: 'expose',
  transform: (code, id) => (id.endsWith('/src/engine/director.ts') ? `${code}\nglobalThis.director = director;` : null),
};

/** In the page: the running scene's name, once all that it shows has been painted. */
const WHOLE = `() => {
  const scene = globalThis.director?.scene;
  const isPainted = (node) => !node.active ||
    ((node.view?.faces ?? []).every(({ component, key }) => !component?.path || key) && node.children.every(isPainted));
  return !document.getElementById('loading') && scene?.view && isPainted(scene) ? scene.name : '';
}`;
/** In the page: where on it something with this text, picture or name is shown. */
const PLACE = `(text) => {
  const find = (node) => {
    if (!node.active) return null;
    for (const child of node.children.toReversed()) { const found = find(child); if (found) return found; }
    return node.name === text || node.components.some((one) => one.text === text || one.path === text) ? node : null;
  };
  const node = globalThis.director?.scene && find(director.scene);
  if (!node) return null;
  const box = node.worldBox();
  const { left, bottom, width } = document.querySelector('canvas').getBoundingClientRect();
  return { x: left + (box.x + box.width / 2) * width / 1080, y: bottom - (box.y + box.height / 2) * width / 1080 };
}`;

/** Waits for a thing to be there and taps it. */
async function tap(page: Page, text: string) {
  await page.waitForFunction(`(${PLACE})(${JSON.stringify(text)})`);
  // What has just opened may still move.
  await page.waitForTimeout(600);
  const { x, y } = await page.evaluate<{ x: number; y: number }>(`(${PLACE})(${JSON.stringify(text)})`);
  await page.touchscreen.tap(x, y);
}
/** Seconds from the last tap, or from the start, until something holds. */
async function wait(page: Page, condition: string) {
  const time = await page.waitForFunction(`(${condition}) && performance.now() - (globalThis.tapped ?? 0)`);
  return Number(await time.jsonValue()) / 1000;
}

/** One new player's way to a table: seconds until each thing was whole, and how often the host was asked. */
async function visit({ address, asked }: { address: string; asked: string[] }) {
  const { page, close } = await browse('about:blank');
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Network.enable');
  await inspector.send('Network.emulateNetworkConditions', LINE);
  await inspector.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  await page.addInitScript("addEventListener('pointerup', () => { tapped = performance.now() }, true)");
  asked.length = 0;
  await page.goto(address, { waitUntil: 'commit' });
  const first = await wait(page, `(${WHOLE})()`);
  const login = await wait(page, `(${WHOLE})() === 'login'`);
  // A player who knows the game: no tutorial leads him.
  await page.evaluate("tapped = performance.now(); WebHttpHelper.requestAccountLogin('rich', 'test1234')");
  const hall = await wait(page, `(${WHOLE})() === 'hallLayer'`);
  await tap(page, '商城');
  const shop = await wait(page, `(${PLACE})('shopLayer') && (${WHOLE})()`);
  await page.evaluate("director.scene.getChild('Canvas').children.find(({ name }) => name === 'shopLayer').destroy()");
  await tap(page, '红包战区');
  await tap(page, '新手基地');
  const table = await wait(page, `(${WHOLE})() === 'gameLayer'`);
  await close();
  return { first, login, hall, shop, table, requests: asked.length };
}

/** How long a new player waits for each part of the game, in the production build. */
export async function measureLoading(root = process.cwd()) {
  const servers = await practice();
  const outDir = mkdtempSync(join(tmpdir(), 'build-'));
  const { serverHost, updateHost, ServerPort } = settings;
  const { env } = process;
  process.env = {
    ...env,
    NODE_ENV: 'production',
    VITE_SETTINGS: JSON.stringify({ serverHost, updateHost, ServerPort }),
  };
  try {
    const configFile = join(root, 'vite.config.ts');
    await build({ root, configFile, logLevel: 'error', plugins: [expose], build: { outDir, emptyOutDir: true } });
    const host = await serve(outDir);
    const visits: Awaited<ReturnType<typeof visit>>[] = [];
    for (let i = 0; i < VISITS; i++) visits.push(await visit(host));
    host.close();
    const median = (name: keyof (typeof visits)[0]) =>
      visits.map((one) => one[name]).sort((a, b) => a - b)[VISITS >> 1]!;
    const seconds = (name: keyof (typeof visits)[0]) => `${median(name).toFixed(2)} s`;
    return [
      `on a cheap phone the first scene is whole after ${seconds('first')}, the login after ${seconds('login')}`,
      `from the tap the hall takes ${seconds('hall')}, the shop ${seconds('shop')}, a table ${seconds('table')}`,
      `up to the table the host is asked ${median('requests')} times`,
    ];
  } finally {
    process.env = env;
    rmSync(outDir, { recursive: true });
    await servers.close();
  }
}
