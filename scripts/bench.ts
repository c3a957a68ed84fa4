import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { preview } from 'vite';
import { director } from '~/engine/director';
import { browse, openPage } from '../test/help/browser';
import { flock } from './bench/flock';
import { measureNet } from './bench/net';
import { measureRoom } from './bench/room';
import { measureStart } from './bench/start';
import { verdict } from './bench/verdict';

const STEPS = 1000;
const STEP_LIMIT = 2;
/** What is drawn, and how often the cost of PixiJS alone it may take. */
const DRAWN = [
  ['moving sprites', 'draw.html', 1.3],
  ['sprites of a full table', 'draw.html?table', 1.5],
] as const;
/** So many times both sides draw so many frames. */
const PAIRS = 15;
const FRAMES = 60;

/** What actions, colliders and updates of a busy table cost, without drawing. */
function measureStep() {
  flock();
  const times = Array.from({ length: STEPS }, () => {
    const start = performance.now();
    director.step(1 / 60);
    return performance.now() - start;
  });
  const median = times.sort((a, b) => a - b)[STEPS / 2]!;
  return `engine step, 200 bullets against 100 targets: ${median.toFixed(2)} ms${verdict(median < STEP_LIMIT, `${STEP_LIMIT} ms`)}`;
}

declare const rounds: typeof import('./bench/draw').rounds;
declare const sprites: number;

/** Both sides take turns, and only the page's own processor time counts. */
async function measureDrawing([what, file, limit]: (typeof DRAWN)[number]) {
  const { page, close } = await openPage(`/scripts/bench/${file}`);
  try {
    await page.waitForFunction('globalThis.rounds');
    const inspector = await page.context().newCDPSession(page);
    await inspector.send('Performance.enable', { timeDomain: 'threadTicks' });
    const spent = async () => {
      const { metrics } = await inspector.send('Performance.getMetrics');
      return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
    };
    const cost = async (round: keyof typeof rounds) => {
      const before = await spent();
      await page.evaluate(([name, frames]) => rounds[name](frames), [round, FRAMES] as const);
      return ((await spent()) - before) / FRAMES;
    };
    const pairs: { ours: number; bare: number }[] = [];
    for (let i = 0; i < PAIRS; i++) pairs.push({ ours: await cost('game'), bare: await cost('bare') });
    const { ours, bare } = pairs.sort((a, b) => a.ours / a.bare - b.ours / b.bare)[PAIRS >> 1]!;
    const ratio = ours / bare;
    const count = await page.evaluate(() => sprites);
    const costs = `${ours.toFixed(2)} ms, bare PixiJS ${bare.toFixed(2)} ms, ratio ${ratio.toFixed(2)}`;
    return `drawing ${count} ${what}: ${costs}${verdict(ratio <= limit, String(limit))}`;
  } finally {
    await close();
  }
}

/** What a new player downloads until the first scene is there, from the production build. */
async function measureDownload() {
  const outDir = mkdtempSync(join(tmpdir(), 'build-'));
  try {
    const env = { ...process.env, NODE_ENV: 'production' };
    execFileSync('npx', ['vite', 'build', '--outDir', outDir, '--emptyOutDir', '--logLevel', 'error'], { env });
    const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'error' });
    const { page, close } = await browse('about:blank');
    const sizes: Promise<number>[] = [];
    page.on('response', (response) => {
      if (response.ok()) sizes.push(response.body().then((body) => gzipSync(body).length));
    });
    await page.goto(server.resolvedUrls!.local[0]!, { waitUntil: 'networkidle' });
    // What the game fetches from now on is no longer part of it.
    page.removeAllListeners('response');
    const all = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
    await close();
    await server.close();
    return `the first scene downloads ${Math.round(all / 1024)} kB, compressed, in ${sizes.length} files`;
  } finally {
    rmSync(outDir, { recursive: true });
  }
}

/** Prints what the engine costs beside the bare libraries, and what a full table costs. */
export async function main() {
  console.log(measureStep());
  for (const scene of DRAWN) console.log(await measureDrawing(scene));
  console.log(await measureDownload());
  console.log(await measureStart());
  for (const line of [...(await measureNet()), ...(await measureRoom())]) console.log(line);
}
