import { headless } from '#server/headless';
import { playSession } from '../test/simulation/session';
import { prepare } from '../test/simulation/stage';

/** Plays short sessions at a table, each from its own seed: `npm run simulate -- --seeds 1000 [--from 1]`. */
export async function main(args: string[]) {
  const option = (name: string, otherwise: number) => Number(args[args.indexOf(name) + 1] || otherwise);
  const [first, count] = [args.includes('--from') ? option('--from', 1) : 1, option('--seeds', 100)];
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
