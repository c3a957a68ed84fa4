/*
 * Shows a player his friends and pays him vouchers for those among them who have made an exchange.
 * The total reward is worked out again on each request from the list of friends, and only the sum
 * already paid is stored, so what he can still take is the difference between the two.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { trade } from '../core/goods';
import { people } from '../core/people';
import { type Player, partOf, VOUCHERS, world } from '../core/players';
import { counted } from '../core/statistics';
import { inviterOf } from './invitation';

/** Vouchers for each invited friend who has exchanged some himself. */
const REWARD = 100;

/** Everybody starts with a few friends, so that the list is not empty. */
const FRIENDS = people
  .slice(-3)
  .map(({ userID, nickName }, index) => ({ id: userID, name: nickName, state: index > 0 }));

const claimed = partOf('share', () => ({ vouchers: 0 }));

function friendsOf(player: Player) {
  const invited = [...world.players.values()].filter((one) => inviterOf(one).userId === player.userId);
  const real = invited.map((one) => ({
    id: one.userId,
    name: one.nickName,
    state: counted(one, 'exchanges').ever > 0,
  }));
  return [...FRIENDS, ...real];
}

/**
 * The friends from the start count as well: with three of them the states are false, true and
 * true, so a new player can take 2 * 100 = 200 vouchers.
 */
const earned = (player: Player) => REWARD * friendsOf(player).filter(({ state }) => state).length;

export default hallAnswers({
  [CMD_HALL.SHARE_INFO]: (player) => ({
    spreadPresentAll: earned(player),
    spreadPresent: earned(player) - claimed(player).vouchers,
    list: friendsOf(player),
  }),

  [CMD_HALL.SHARE_TAKE_REWARD]: (player) => {
    const present = earned(player) - claimed(player).vouchers;
    if (!present) return { code: 1, msg: '没有可领取的奖励', present };
    // From here on the difference is 0, so a repeated request is refused until another friend
    // counts.
    claimed(player).vouchers += present;
    trade(player, [{ goodsID: VOUCHERS, goodsCount: present }]);
    return { code: 0, msg: '', present };
  },
});
