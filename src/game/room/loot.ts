import { GOODS_TYPE_GEM, GOODS_TYPE_STRONG, type GoodsCount } from '~/common/define/goods';
import { random } from '~/common/tool/random';
import { sprite } from '~/common/widget/kit';
import { POP_LAYER_ZORDER } from '~/config/state';
import { by, type Point, remove, sequence, to, wait } from '~/engine/actions';
import { view } from '~/engine/view';
import { getDropGoods } from '../effects/drops';
import type { gameLayer } from '../gameLayer';

// What a target drops besides coins. All places are in world coordinates, as on the coins' layer.

/** The middle of the screen. Loot starts here if its target is already gone. */
export const middle = (): Point => ({ x: view.width / 2, y: view.height / 2 });

const MOST_STONES = 3;

/**
 * Lets icons of goods fly to a seat, each kind to a place of its own above it. The own stones fly down to their bar.
 */
export function dropGoods(room: gameLayer, list: GoodsCount[], chair: number, from: Point) {
  const seat = list.length ? room.seats.withSeat(chair) : undefined;
  if (!seat || !room.my) return;
  const end = seat.getFortWorldPos();
  for (const [place, { goodsID, goodsCount }] of list.entries()) {
    const isStone = goodsID === GOODS_TYPE_STRONG;
    end.y += isStone && seat === room.my ? -300 : 80;
    if (goodsID === GOODS_TYPE_GEM) continue;
    for (let left = isStone ? Math.min(MOST_STONES, goodsCount) : 1; left > 0; left--) {
      const start = { x: from.x + 110 * place + 50 - 100 * random(), y: from.y + 40 * random() - 20 };
      const icon = getDropGoods(goodsID, start, { ...end });
      if (icon) room.coinLayer.addChild(icon, POP_LAYER_ZORDER);
    }
  }
}

/** The pictures of the eight words have the numbers after this one. */
const WORDS = 30;
/** The place where a collected word stops on its way, from the middle of the screen. */
const ROW = { x: 339, y: 26 };

/** Shows a collected word, which hops and then flies to the right edge. */
export function flyWord(room: gameLayer, word: number, from: Point) {
  const tile = sprite(`hall/goods/${WORDS + word}`, { x: from.x, y: from.y + 80, scale: 0 }).node;
  const hops = [100, -100, 50, -50].map((y) => by(0.2, { y }));
  const { x, y } = middle();
  const row = { x: x + ROW.x, y: y + ROW.y };
  const way = Math.hypot(row.x - from.x, row.y - from.y);
  room.wordLayer.addChild(tile, POP_LAYER_ZORDER);
  tile.runAction(
    sequence(
      to(0.3, { scale: 1 }),
      ...hops,
      wait(0.5),
      to((0.6 * way) / 600, row),
      wait(1.5),
      to(0.3, { x: row.x + 130, scale: 0 }),
      remove(),
    ),
  );
}
