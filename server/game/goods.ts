import { CMD_GAME } from '~/common/define/CMD_GAME';
import { gameAnswers, push } from '../core/answers';
import { inventory } from '../core/goods';
import type { Player } from '../core/players';
import { listGoods, useItem } from '../hall/bag';

/** The player's goods, as the room asks for them. Only this answer tells totals; whatever else is told are changes. */
export const goodsAnswers = gameAnswers({
  [CMD_GAME.GAME_GOODS_LIST_INFO]: listGoods,
  [CMD_GAME.GAME_USE_GOODS]: useItem,
});

/** The same list, for whoever asked with a shot. */
export function tellGoods(player: Player) {
  push(player, CMD_GAME.GAME_GOODS_LIST_INFO, 'loginServer.goods.s2c.GoodsInfoList', { Item: inventory(player) });
}
