import { director } from '~/engine/director';
import { openPage } from '../test/help/browser';
import { flock } from './bench/flock';
import { measureFrames } from './bench/frames';
import { measureLoading } from './bench/loading';
import { measureNet } from './bench/net';
import { measureRoom } from './bench/room';
import { measureStart } from './bench/start';
import { verdict } from './bench/verdict';

const STEPS = 1000;
const STEP_LIMIT = 2;
/** Each scene that is drawn, its page, and the limit for the game's time divided by that of PixiJS alone. */
const DRAWN = [
  ['moving sprites', 'draw.html', 1.3],
  ['sprites of a full table', 'draw.html?table', 1.5],
] as const;
/** The game and PixiJS alone take turns this many times, and draw this many frames in each turn. */
const PAIRS = 15;
const FRAMES = 60;
/** Milliseconds to wait until the pictures are loaded and the code is warm, also on a busy machine. */
const TIMEOUT = 300_000;

/** Measures actions, colliders and updates of a busy table, without drawing. */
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

/** Compares the game's drawing with that of PixiJS alone, by the processor time of the page's script. */
async function measureDrawing([what, file, limit]: (typeof DRAWN)[number]) {
  const { page, close } = await openPage(`/scripts/bench/${file}`);
  try {
    await page.waitForFunction('globalThis.rounds', null, { timeout: TIMEOUT });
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

/** Runs all measurements and prints their results. */
export async function main() {
  console.log(measureStep());
  for (const scene of DRAWN) console.log(await measureDrawing(scene));
  console.log(await measureStart());
  console.log(await measureFrames());
  for (const line of [...(await measureLoading()), ...(await measureNet()), ...(await measureRoom())])
    console.log(line);
}
