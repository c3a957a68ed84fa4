import type { Point } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { coinPool } from './CoinAnim';

/** The number of coins for catches up to each multiple. */
const COUNTS: [upTo: number, coins: number][] = [
  [0, 0],
  [5, 4],
  [9, 5],
  [9.999, 10],
  [12, 6],
  [20, 7],
];
const MOST = 8;
export const coinsFor = (multiple: number) => COUNTS.find(([upTo]) => multiple <= upTo)?.[1] ?? MOST;

/** The most coins for a win of the own seat. It gets more of them than others. */
const MOST_OWN_COINS = 32;
const rainFor = (multiple: number) => Math.min(MOST_OWN_COINS, coinsFor(multiple) + 2 * Math.floor(multiple / 6));

interface Seats {
  /** The position of a seat in the layer; `undefined` if the seat is empty. */
  goalOf(chair: number): Point | undefined;
  onLanded(chair: number): void;
}

/** The coins that fly from destroyed targets to their seats. */
export class CoinFlight {
  constructor(
    private readonly layer: Node,
    private readonly seats: Seats,
  ) {}

  /** Lets coins burst out at a position in the layer. */
  gain(chair: number, from: Point, multiple: number, isOwn: boolean) {
    const { layer, seats } = this;
    for (let left = isOwn ? rainFor(multiple) : coinsFor(multiple); left > 0; left--)
      coinPool.take().startAnim({
        isOwn,
        parent: layer,
        from,
        goalOf: () => seats.goalOf(chair),
        onLanded: () => seats.onLanded(chair),
      });
  }
}
