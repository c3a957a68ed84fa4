import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { goodsList } from '~/common/define/goods';
import { gameAnswers, push } from '../core/answers';
import { trade } from '../core/goods';
import { ONLINE_GIFTS } from '../core/onlineGifts';
import { type Player, partOf } from '../core/players';
import { seconds } from '../core/time';
import { seated } from './table';

/** The gift that comes next, and since when the player waits for it; 0 before he has asked for the first. */
const progress = partOf('onlineGift', () => ({ step: 1, since: 0 }));

/** As the client counts it: a wait that has begun is never 0. */
function waited(player: Player) {
  const { since } = progress(player);
  return since && seconds() - since + 1;
}

/** Gifts for the time that a player spends at the table. */
export const giftAnswers = gameAnswers({
  [CMD_GAME.FREEGIFT]: seated('gameServer.login.c2s.UserSitDown', ({ player }) => {
    const state = { nowTime: seconds(), onlineTime: waited(player), recvStep: progress(player).step };
    push(player, CMD_GAME.FREEGIFT, 'gameServer.login.s2c.UserSitDown', state);
  }),

  [CMD_FISH.START_ACTIVE]: seated('game.fish.c2s.ActiveOnline', ({ player }) => {
    const own = progress(player);
    own.since ||= seconds();
  }),

  [CMD_FISH.GET_GIFT]: seated('game.fish.c2s.FinishOnline', ({ player }) => {
    const gift = ONLINE_GIFTS[progress(player).step - 1];
    if (!gift || waited(player) < gift.onlineTime) {
      push(player, CMD_FISH.GET_GIFT, 'game.fish.s2c.FinishOnline', { code: 1, msg: '还没有到领取时间' });
      return;
    }
    Object.assign(progress(player), { step: gift.id + 1, since: seconds() });
    trade(player, goodsList(gift.rewardStr));
    push(player, CMD_FISH.GET_GIFT, 'game.fish.s2c.FinishOnline', { code: 0, reward: gift.rewardStr });
  }),
});
