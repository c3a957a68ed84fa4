import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { gameAnswers, push } from '../core/answers';
import { inventory } from '../core/goods';
import type { Player } from '../core/players';
import { useGoods } from '../hall/bag';
import { purchaseListeners } from '../hall/payments';
import { seatOf } from './table';

/** The player's goods. Only this answer contains totals; all other messages contain changes. */
export const goodsAnswers = gameAnswers({
  [CMD_GAME.GAME_GOODS_LIST_INFO]: (player) => ({ Item: inventory(player) }),
  [CMD_GAME.GAME_USE_GOODS]: (player, { itemId }) => useGoods(player, itemId),
});

/** Sends the others at the table a player's new balance after a purchase. */
purchaseListeners.push((player) => {
  const seat = seatOf(player);
  if (!seat) return;
  const others = seat.table.others(seat);
  const { userId, memberOrder, coins: fishScore } = player;
  push(others, CMD_FISH.EXCHANGE_FISH_SCORE, { chairID: seat.chair, fishScore });
  push(others, CMD_GAME.GAME_PUSH_USER_INFO, { userId, memberOrder });
});

/** Sends the same list to a player who asked for it together with a shot. */
export function pushGoods(player: Player) {
  push(player, CMD_GAME.GAME_GOODS_LIST_INFO, { Item: inventory(player) });
}
