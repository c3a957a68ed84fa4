import { between, random } from '~/common/tool/random';
import { clamp } from '~/engine/clamp';
import { limits } from '../seat/multiples';
import { FishManager } from '../world/FishManager';
import { happens } from './behaviour';

/** The coins from which a leisurely player stakes more, and from which he counts as rich, by the room's index. */
const BANDS: Record<number, [some: number, rich: number]> = {
  1: [50_000, 1_000_000],
  2: [100_000, 100_000_000],
  3: [2_000_000, 500_000_000],
};

/** The multiple for a robot with this many coins; `undefined` if the room allows none. */
export function chooseMultiple(coins: number, thrift: number, roomIndex: number): number | undefined {
  const { min, max } = limits();
  const ladder = FishManager.getCurrentSceneBullet(min, max);
  const [some, rich] = (BANDS[roomIndex] ?? BANDS[3]!).map((bound) => bound * thrift) as [number, number];
  const count = ladder.length;
  let step: number;
  if (coins < some) step = happens(59) ? 0 : (random() * count) / 3;
  else if (coins < rich / 2) step = (random() * count) / 4;
  else if (coins < rich) step = Math.floor((random() * 3 * count) / 4 + count / 4) - 1;
  else {
    const half = Math.max(0, Math.floor(count / 2) - 1);
    step = between(half, count - 1);
  }
  return ladder[clamp(Math.floor(step), 0, count - 1)];
}
