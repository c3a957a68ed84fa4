import { CMD_GAME } from '~/common/define/CMD_GAME';
import { answer, gameAnswers, reply } from '../core/answers';
import { inventory } from '../core/goods';
import { useGoods } from '../hall/bag';

/** The player's goods, as the room asks for them. Only this answer tells totals; whatever else is told are changes. */
export const goodsAnswers = gameAnswers({
  [CMD_GAME.GAME_GOODS_LIST_INFO]: answer('loginServer.goods.c2s.GoodsInfoList', (player) =>
    reply('loginServer.goods.s2c.GoodsInfoList', { Item: inventory(player) }),
  ),

  [CMD_GAME.GAME_USE_GOODS]: answer('loginServer.goods.c2s.UseItem', (player, { itemId }) =>
    reply('loginServer.goods.s2c.BackUseItem', useGoods(player, itemId)),
  ),
});
