import type { Point } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { coinPool } from './CoinAnim';

/** Up to which multiple a catch flies how many coins. */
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

/** The own seat's wins rain: the larger, the more. */
const DOWNPOUR = 32;
const rainFor = (multiple: number) => Math.min(DOWNPOUR, coinsFor(multiple) + 2 * Math.floor(multiple / 6));

interface Seats {
  /** A seat's place in the layer, and nothing once the seat is empty. */
  goalOf(chair: number): Point | undefined;
  onLanded(chair: number): void;
}

/** The coins that fly from killed targets to the seats that earned them. */
export class CoinFlight {
  constructor(
    private readonly layer: Node,
    private readonly seats: Seats,
  ) {}

  /** Coins burst out at a place of the layer. */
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
