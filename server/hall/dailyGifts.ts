import { CMD_HALL } from '~/common/define/CMD_HALL';
import { RESCUE_COIN_MAX } from '~/common/define/goods';
import { between } from '~/common/tool/random';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import { percentOf, trade } from '../core/goods';
import { partSince } from '../core/periods';
import { COINS, type Player, partOf } from '../core/players';
import { count, counted } from '../core/statistics';
import { seconds, startOfDay, startOfMonth } from '../core/time';

const coins = (goodsCount: number) => [{ goodsID: COINS, goodsCount }];

/** The sign-in rewards of the seven days, in ten thousands of coins. */
const SIGN_IN = [1, 2, 3, 5, 8, 10, 50].map((amount) => ({
  title: `${amount}万金币`,
  rewardStr: `${COINS}:${amount}0000`,
}));

/** Percent that a VIP level adds to the sign-in reward. */
const signBonus = (level: number) => level * 10;

/** Coins for players who have run out of them. */
const RESCUE = { gold: 30_000, max: 2 };
const rescues = partSince(startOfDay, 'rescue', () => ({ count: 0 }));

/** The lucky cat pays coins for each call and saves some more, which can be claimed from the next month on. */
const CALL = { reward: 6000, saved: 2000, times: 7 };
/** Each month's savings start with this amount. */
const FIRST_SAVED = 58_000;
const calls = partSince(startOfDay, 'calls', () => ({ count: 0 }));
const cat = partOf('lucky cat', () => ({
  callTime: 0,
  recvTime: 0,
  month: startOfMonth(),
  saved: FIRST_SAVED,
  due: 0,
}));

/** Makes the savings of earlier months available. */
function savingsOf(player: Player) {
  const state = cat(player);
  if (state.month !== startOfMonth())
    Object.assign(state, { month: startOfMonth(), due: state.due + state.saved, saved: FIRST_SAVED });
  return state;
}

const VIDEOS = { goldMin: 2000, goldMax: 10_000, totalNum: 5, interval: 60 };
const videos = partSince(startOfDay, 'videos', () => ({ finishNum: 0, watchTime: 0 }));

export default hallAnswers({
  [CMD_HALL.SIGNIN_LIST_INFO]: (player) => ({
    loginNum: counted(player, 'signIns').ever,
    recvState: Number(isTaken(player, 'sign-in', startOfDay())),
    addSign: signBonus(player.memberOrder),
    nextaddSign: signBonus(player.memberOrder + 1),
    list: SIGN_IN,
  }),
  [CMD_HALL.SIGN]: (player) => {
    const addSign = signBonus(player.memberOrder);
    // The answer contains the reward without the bonus: the popup adds that itself.
    const items = SIGN_IN[counted(player, 'signIns').ever % SIGN_IN.length]!.rewardStr;
    const { code, msg } = claim(player, 'sign-in', percentOf(100 + addSign, items), true, startOfDay());
    if (code === 0) count(player, 'signIns');
    const loginNum = counted(player, 'signIns').ever;
    return {
      code,
      msg,
      loginNum,
      recvState: 1,
      items: code ? '' : items,
      addSign,
    };
  },

  [CMD_HALL.HALL_QUERY_BENEFIT]: (player) => ({ code: 0, ...rescues(player), ...RESCUE }),
  [CMD_HALL.HALL_RECV_BENEFIT]: (player) => {
    const today = rescues(player);
    if (today.count >= RESCUE.max) return refusal('今天的救济金已经领完了');
    if (player.coins > RESCUE_COIN_MAX) return refusal(`金币不足${RESCUE_COIN_MAX}时才可以领取`);
    today.count += 1;
    trade(player, coins(RESCUE.gold));
    const left = RESCUE.max - today.count;
    return { code: 0, gold: RESCUE.gold, left };
  },

  [CMD_HALL.QUERY_CALLMONEY]: (player) => {
    const { callTime, recvTime, saved, due } = savingsOf(player);
    return {
      code: 0,
      curTime: seconds(),
      callTime,
      callCount: calls(player).count,
      // The client offers last month's savings unless they were claimed this month.
      recvTime: due ? recvTime : seconds(),
      nextMonthMoney: saved,
    };
  },
  [CMD_HALL.GAME_CALLMONEY]: (player) => {
    const today = calls(player);
    if (today.count >= CALL.times) return refusal('今天的招财次数已经用完');
    today.count += 1;
    const state = savingsOf(player);
    Object.assign(state, { callTime: seconds(), saved: state.saved + CALL.saved });
    trade(player, coins(CALL.reward));
    return { code: 0, reward: CALL.reward };
  },
  [CMD_HALL.RECV_CALLMONEY]: (player) => {
    const state = savingsOf(player);
    const { due } = state;
    if (!due) return refusal('本月没有可领取的礼金');
    Object.assign(state, { due: 0, recvTime: seconds() });
    trade(player, coins(due));
    return { code: 0, reward: due };
  },

  [CMD_HALL.QUERY_WATCH_VIDEO]: (player) => ({ ...VIDEOS, ...videos(player) }),
  [CMD_HALL.DO_WATCH_VIDEO]: (player) => {
    const today = videos(player);
    if (today.finishNum >= VIDEOS.totalNum || seconds() < today.watchTime + VIDEOS.interval)
      return refusal('请稍后再来观看');
    Object.assign(today, { finishNum: today.finishNum + 1, watchTime: seconds() });
    const gold = between(VIDEOS.goldMin, VIDEOS.goldMax);
    trade(player, coins(gold));
    return { code: 0, gold };
  },
});
