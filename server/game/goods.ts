import { CMD_GAME } from '~/common/define/CMD_GAME';
import { gameAnswers } from '../core/answers';
import { listGoods, useItem } from '../hall/bag';

/** The player's goods, as the room asks for them. Only this answer tells totals; whatever else is told are changes. */
export const goodsAnswers = gameAnswers({
  [CMD_GAME.GAME_GOODS_LIST_INFO]: listGoods,
  [CMD_GAME.GAME_USE_GOODS]: useItem,
});
