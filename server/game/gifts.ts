import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { goodsList } from '~/common/define/goods';
import { gameAnswers, push } from '../core/answers';
import { trade } from '../core/goods';
import { ONLINE_GIFTS } from '../core/onlineGifts';
import { partSince } from '../core/periods';
import type { Player } from '../core/players';
import { seconds, startOfDay } from '../core/time';
import { seated } from './table';

/**
 * The step of today's next gift, the seconds that the player has waited for it at earlier tables, and when he sat down
 * at this one. `before` starts at 1: the client takes 0 for a wait that has not begun.
 */
const progress = partSince(startOfDay, 'onlineGift', () => ({ step: 1, before: 0, since: 0 }));

function waited(player: Player) {
  const { before, since } = progress(player);
  return before + (since && seconds() - since);
}

/** Stops the count when the player leaves: only time at a table counts. */
export function pauseGift(player: Player) {
  Object.assign(progress(player), { before: waited(player), since: 0 });
}

/** Gifts for the time spent at a table. */
export const giftAnswers = gameAnswers({
  [CMD_GAME.FREEGIFT]: seated(({ player }) => {
    const own = progress(player);
    if (own.before) own.since ||= seconds();
    push(player, CMD_GAME.FREEGIFT, { nowTime: seconds(), onlineTime: waited(player), recvStep: own.step });
  }),

  [CMD_FISH.START_ACTIVE]: seated(({ player }) => {
    const own = progress(player);
    own.before ||= 1;
    own.since ||= seconds();
  }),

  [CMD_FISH.GET_GIFT]: seated(({ player }) => {
    const own = progress(player);
    const gift = ONLINE_GIFTS[own.step - 1];
    if (!gift || waited(player) < gift.onlineTime) {
      push(player, CMD_FISH.GET_GIFT, { code: 1, msg: '还没有到领取时间' });
      return;
    }
    Object.assign(own, { step: gift.id + 1, before: 1, since: seconds() });
    trade(player, goodsList(gift.rewardStr));
    push(player, CMD_FISH.GET_GIFT, { code: 0, reward: gift.rewardStr });
  }),
});
