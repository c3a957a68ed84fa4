/*
 * Plays one simulated table in two passes: short frames for the time of a single step, then long
 * ones for the growth of the heap. Both use the same room, so the memory pass goes on from the
 * state that the timing has left.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { headless } from '#server/headless';
import { director } from '~/engine/director';
import { touches } from '~/engine/touch';
import { openTable, playTable } from './table';
import { verdict } from './verdict';

const FRAME = 1 / 60;
const FRAMES = 3600;
const MEDIAN_LIMIT = 3;
const WORST_LIMIT = 8;

/** For measuring the memory, in seconds: the length of a step, and the time played before the measured hour. */
const LONG_FRAME = 0.1;
const WARM_UP = 600;
const HOUR = 3600;
const GROWTH_LIMIT = 2;

/** Measures a step of a full table without drawing, and how much memory an hour at it uses up. */
export async function measureRoom(): Promise<string[]> {
  headless();
  const room = await openTable();
  const serve = playTable(room);
  // The time includes handling the delivered messages, not just the engine's step.
  const step = (dt: number) => {
    const start = performance.now();
    serve(dt);
    director.step(dt);
    return performance.now() - start;
  };
  const play = (seconds: number, dt: number) => Array.from({ length: seconds / dt }, () => step(dt));

  play(30, FRAME);
  const times = play(FRAMES * FRAME, FRAME).sort((a, b) => a - b);
  const median = times[FRAMES / 2]!;
  // Of 3600 sorted times this is index 3564, so 35 lie above it and a few stray pauses don't
  // decide the result.
  const worst = times[Math.floor(FRAMES * 0.99)]!;
  const bullets = room.bulletLayer.children.length;
  const coins = room.coinLayer.children.length;

  setFlagsFromString('--expose-gc');
  // V8 adds `gc` only to contexts created after the flag is set, so it is fetched from a new one.
  // Collecting before each reading keeps garbage out of the difference.
  const collectGarbage = runInNewContext('gc') as () => void;
  const used = () => {
    collectGarbage();
    return process.memoryUsage().heapUsed / 2 ** 20;
  };
  play(WARM_UP, LONG_FRAME);
  const before = used();
  play(HOUR, LONG_FRAME);
  const growth = used() - before;
  touches.cancelAll();
  return [
    `room step, ${room.fishData.length} targets, ${bullets} bullets, ${coins} coins in the air: ` +
      `${median.toFixed(2)} ms${verdict(median <= MEDIAN_LIMIT, `${MEDIAN_LIMIT} ms`)}, ` +
      `one in a hundred ${worst.toFixed(2)} ms${verdict(worst <= WORST_LIMIT, `${WORST_LIMIT} ms`)}`,
    `an hour at that table: ${growth.toFixed(1)} MB more memory${verdict(growth <= GROWTH_LIMIT, `${GROWTH_LIMIT} MB`)}`,
  ];
}
