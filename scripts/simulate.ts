import { parseArgs } from 'node:util';
import { headless } from '#server/headless';
import { prepare } from '../test/help/visitor';
import { playSession } from '../test/simulation/session';

/** Plays short sessions at a table, each from its own seed: `npm run simulate -- --seeds 1000 [--from 1]`. */
export async function main(args: string[]) {
  const { values } = parseArgs({
    args,
    options: { seeds: { type: 'string', default: '100' }, from: { type: 'string', default: '1' } },
  });
  const [first, count] = [Number(values.from), Number(values.seeds)];
  headless();
  await prepare();
  const sum = { shots: 0, wins: 0, losses: 0, damaged: 0 };
  const failed: number[] = [];
  for (let seed = first; seed < first + count; seed++) {
    try {
      const played = playSession(seed);
      for (const key of ['shots', 'wins', 'losses', 'damaged'] as const) sum[key] += played[key];
    } catch (error) {
      failed.push(seed);
      console.log(`seed ${seed}: ${error instanceof Error ? error.message : error}`);
    }
  }
  console.log(`${count - failed.length} of ${count} sessions went well: ${JSON.stringify(sum)}`);
  return failed.length ? 1 : 0;
}
