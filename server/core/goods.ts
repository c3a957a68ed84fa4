import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_AUTO, type GoodsCount, goodsList, totals } from '~/common/define/goods';
import { push } from './answers';
import { COINS, GEMS, give, type Player, VOUCHERS } from './players';
import { timeLeft } from './timed';

export const CURRENCIES = [COINS, GEMS, VOUCHERS];

/**
 * Adds goods, takes those with a negative count, and sends the player the changes. If he lacks any of them, nothing
 * changes and it returns false: `trade(player, [{ goodsID: GEMS, goodsCount: -10 }, ...goodsList('1201:5')])`.
 */
export function trade(player: Player, goods: GoodsCount[]): boolean {
  const changes = totals(goods);
  for (const [id, count] of changes) if (player.count(id) + count < 0) return false;
  for (const [id, count] of changes) give(player, id, count);
  pushChanges(player, changes);
  return true;
}

/** Uses one connection only, the room's if there is one: the client adds up what it receives from both. */
function pushChanges(player: Player, changes: Map<number, number>) {
  const others = [...changes].filter(([id]) => !CURRENCIES.includes(id));
  const code = player.game ? CMD_GAME.GAME_OFFSET_GOODS : CMD_HALL.HALL_OFFSET_GOODS;
  push(player, code, {
    userId: player.userId,
    goodsInfoList: others.map(([goodsID, goodsCount]) => ({ goodsID, goodsCount, useTime: 0 })),
    gold: changes.get(COINS),
    gift: changes.get(GEMS),
    present: changes.get(VOUCHERS),
  });
}

/** Goods as a text such as "1001:500|1202:3". Equal ones are added up, since the client shows only the last of them. */
export const goodsText = (goods: GoodsCount[]) => [...totals(goods)].map((pair) => pair.join(':')).join('|');

/** So many percent of each of the goods in a text. */
export const percentOf = (percent: number, items: string) =>
  goodsText(
    goodsList(items).map(({ goodsID, goodsCount }) => ({
      goodsID,
      goodsCount: Math.floor((goodsCount * percent) / 100),
    })),
  );

export const goodsItem = (player: Player, goodsID: number) => ({
  goodsID,
  goodsCount: player.count(goodsID),
  useTime: timeLeft(player, goodsID),
});

/** All goods of a player, as messages list them. Currencies are always included, even at 0. */
export function inventory(player: Player) {
  const ids = new Set([...CURRENCIES, GOODS_TYPE_AUTO, ...player.goods.keys()]);
  return [...ids].map((id) => goodsItem(player, id));
}
