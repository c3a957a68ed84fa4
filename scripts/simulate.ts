/*
 * Plays a range of seeded sessions and reports how many went well. With one process the sessions
 * run here, one after another; with more, the range is cut into parts and this same program is
 * started again for each. Either way the result is 0 if all went well and 1 otherwise.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { parseArgs } from 'node:util';
import { headless } from '#server/headless';
import { prepare } from '../test/help/visitor';
import { playSession } from '../test/simulation/session';

/** Plays short sessions, each from its own seed: `npm run simulate -- --seeds 1000 [--from 1] [--processes 1]`. */
export async function main(args: string[]) {
  const { values } = parseArgs({
    args,
    options: {
      seeds: { type: 'string', default: '100' },
      from: { type: 'string', default: '1' },
      processes: { type: 'string', default: '1' },
    },
  });
  const [first, count, processes] = [Number(values.from), Number(values.seeds), Number(values.processes)];
  return processes > 1 ? share(first, count, processes) : playAll(first, count);
}

/** Shares the sessions out among several processes; each reports its own. */
async function share(first: number, count: number, processes: number) {
  const each = Math.ceil(count / processes);
  const ends = [];
  // Ten seeds from 1 among three processes make parts of 4 that start at 1, 5 and 9; the last is
  // cut to 2 seeds. Rounding up can leave fewer parts than processes.
  for (let from = first; from < first + count; from += each) {
    const seeds = Math.min(each, first + count - from);
    // The number of processes is not passed on, so each child takes the default of 1 and plays its
    // part itself.
    const part = ['scripts/run.mjs', 'scripts/simulate.ts', '--from', `${from}`, '--seeds', `${seeds}`];
    ends.push(once(spawn(process.execPath, part, { stdio: 'inherit' }), 'close'));
  }
  const statuses = await Promise.all(ends);
  // A child ended by a signal has the status null, which counts as a failure too.
  return Number(statuses.some(([status]) => status !== 0));
}

async function playAll(first: number, count: number) {
  headless();
  prepare();
  const sum = { shots: 0, lost: 0 };
  let failed = 0;
  for (let seed = first; seed < first + count; seed++) {
    try {
      const { shots, lost } = await playSession(seed);
      sum.shots += shots;
      sum.lost += lost;
    } catch (error) {
      // A failed session adds nothing to the sums, and its seed is printed so that it can be
      // played again with --from and --seeds 1.
      failed++;
      console.log(`seed ${seed}: ${error instanceof Error ? error.message : error}`);
    }
  }
  console.log(`${count - failed} of ${count} sessions went well: ${JSON.stringify(sum)}`);
  return failed ? 1 : 0;
}
