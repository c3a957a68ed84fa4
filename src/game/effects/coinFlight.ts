import { random } from '~/common/tool/random';
import type { Point } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { type CoinAnim, coinPool, createCoinAnim } from './CoinAnim';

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

/** Coins take this many steps a second, however often the screen is drawn. */
const PACE = 60;
/** A step is a tenth of what remains, and on the way up and right only so much more than the last one. */
const stepOf = (gap: number, last: number) => Math.min(gap / 10, last + 5);
/** So near its goal a coin has arrived. */
const NEAR = 30;

/** The coins that fly from killed targets to the seats that earned them. */
export class CoinFlight {
  private readonly coins: CoinAnim[] = [];
  private due = 0;

  /** `goalOf` gives a seat's place in the layer, and nothing once the seat is empty. */
  constructor(
    private readonly layer: Node,
    private readonly goalOf: (chair: number) => Point | undefined,
  ) {}

  /** Coins burst out below a place of the layer. */
  gain(chairID: number, from: Point, multiple: number, isOwn: boolean) {
    for (let left = coinsFor(multiple); left > 0; left--) {
      const pos = { x: from.x + 100 - 200 * random(), y: from.y - 80 - 200 * random() };
      this.coins.push(createCoinAnim({ coinTag: isOwn ? 1 : 2, parent: this.layer, pos, chairID }));
    }
  }

  update(dt: number) {
    for (this.due += dt * PACE; this.due >= 1; this.due--) this.step();
  }

  private step() {
    const { coins } = this;
    let kept = 0;
    let at = 0;
    // Coins behind one that still falls wait for it.
    for (; at < coins.length && coins[at]!.beginMove; at++) if (this.move(coins[at]!)) coins[kept++] = coins[at]!;
    if (kept < at) coins.splice(kept, at - kept);
  }

  /** False once the coin has arrived, or has nowhere to go. */
  private move(coin: CoinAnim) {
    const goal = this.goalOf(coin.chairID);
    const x = goal ? goal.x - coin.x : 0;
    const y = goal ? goal.y - coin.y : 0;
    if (Math.abs(x) < NEAR && Math.abs(y) < NEAR) {
      coinPool.put(coin);
      return false;
    }
    coin.curOffSetX = stepOf(x, coin.curOffSetX);
    coin.curOffSetY = stepOf(y, coin.curOffSetY);
    coin.setPosition(coin.x + coin.curOffSetX, coin.y + coin.curOffSetY);
    return true;
  }
}
