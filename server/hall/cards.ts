import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import type { Player } from '../core/players';
import { daysSince, startOfDay } from '../core/time';
import { lastBought, type Pack, sell } from './payments';

/** A pack that gives a reward each day, from the day of the purchase on. */
interface Subscription extends Pack {
  days: number;
}

/** The cards, in the order of their kinds: value week and month, supreme week and month. */
const CARDS: (Subscription & { items: string })[] = [
  { id: 211, name: '超值周卡', price: 6, days: 7, items: '1001:100000|1201:1|1202:1' },
  { id: 212, name: '超值月卡', price: 25, days: 30, items: '1001:160000|1002:10|1202:1' },
  { id: 213, name: '至尊周卡', price: 30, days: 7, items: '1001:500000|1201:3|1203:3', itemList: '1001:1500000' },
  { id: 214, name: '至尊月卡', price: 98, days: 30, items: '1001:800000|1002:50|1203:5', itemList: '1001:5000000' },
];

/**
 * The three investment plans. Each pays `gold` at once, which is its price in coins of the shop, and `percent` of it
 * within seven days.
 */
const PLANS: (Subscription & { gold: number; percent: number })[] = [
  { id: 221, name: '普通投资', price: 6, days: 7, gold: 600_000, percent: 300 },
  { id: 222, name: '高级投资', price: 30, days: 7, gold: 3_000_000, percent: 400 },
  { id: 223, name: '超级投资', price: 98, days: 7, gold: 9_800_000, percent: 500 },
];
/** What each day pays of this return, in percent. */
const SHARES = [8, 10, 12, 14, 17, 19, 20];
const shareOf = ({ gold, percent }: (typeof PLANS)[number], day: number) =>
  `1001:${(gold * percent * SHARES[day]) / 10_000}`;

/**
 * The current day of a subscription, and which days the player has claimed. If he claims nothing on the day of the
 * purchase, that day doesn't count: it may have lasted only a minute.
 */
function stateOf(player: Player, { id, days }: Subscription) {
  const since = lastBought(player, id);
  const rewardOf = (index: number) => `${id} of ${since}: day ${index}`;
  const passed = daysSince(since);
  const hasBegunAtOnce = isTaken(player, rewardOf(0)) && !isTaken(player, rewardOf(0), startOfDay(1 - passed));
  const day = Math.max(0, hasBegunAtOnce ? passed : passed - 1);
  const taken = Array.from({ length: days }, (_, index) => isTaken(player, rewardOf(index)));
  return { inUse: day < days, day, taken, isTakenToday: taken[day] ?? false, reward: rewardOf(day) };
}

const isRunning = (player: Player, subscription: Subscription) => stateOf(player, subscription).inUse;
sell(CARDS, { left: (player, card) => (isRunning(player, card) ? 0 : 1) });
sell(PLANS, { left: (player) => (PLANS.some((plan) => isRunning(player, plan)) ? 0 : 1) });

function cardOf(player: Player, kind: number) {
  const { id, price, days, items, itemList } = CARDS[kind - 1];
  const { inUse, day, taken, isTakenToday } = stateOf(player, CARDS[kind - 1]);
  return {
    msgType: kind,
    inUse: Number(inUse),
    gain: Number(isTakenToday),
    gainCount: taken.filter(Boolean).length,
    price: price * 100,
    payitemid: id,
    items,
    itemsex: itemList,
    remainDay: inUse ? days - day - Number(isTakenToday) : 0,
  };
}

function planOf(player: Player, plan: (typeof PLANS)[number], index: number) {
  const { inUse, day, taken, isTakenToday } = stateOf(player, plan);
  return {
    msgType: index + 1,
    inUse: Number(inUse),
    percent: plan.percent,
    getGold: plan.gold,
    getvalue: plan.price,
    gain: Number(isTakenToday),
    gainCount: taken.filter(Boolean).length,
    price: plan.price * 100,
    payitemid: plan.id,
    day: inUse ? day + 1 : 0,
    list: taken.map((isGet, each) => ({ items: shareOf(plan, each), isget: Number(inUse && isGet) })),
  };
}

export default hallAnswers({
  [CMD_HALL.QUERY_WEEK_CARDZZ]: (player) => ({
    showNormal: true,
    list: CARDS.map((_, index) => cardOf(player, index + 1)),
  }),

  [CMD_HALL.QUERY_WEEK_CARD]: (player, { msgType }) => CARDS[msgType - 1] && { code: 0, ...cardOf(player, msgType) },

  [CMD_HALL.RECIVE_WEEK_CARD]: (player, { msgType }) => {
    const card = CARDS[msgType - 1];
    const { inUse, reward } = card ? stateOf(player, card) : { inUse: false, reward: '' };
    const { code, msg, items } = inUse ? claim(player, reward, card.items) : refusal('该卡未激活或已过期');
    return { code, msg, msgType, reward: items };
  },

  [CMD_HALL.QUERY_INVEST_PLAN]: (player) => ({ list: PLANS.map((plan, index) => planOf(player, plan, index)) }),

  [CMD_HALL.BACK_INVEST_PLAN]: (player, { msgType, day }) => {
    const plan = PLANS[msgType - 1];
    const state = plan && stateOf(player, plan);
    const isToday = state?.inUse && state.day === day - 1;
    const { code, msg, items } = isToday
      ? claim(player, state.reward, shareOf(plan, state.day))
      : refusal('只能领取投资期间当天的奖励');
    return { code, msg, msgType, reward: items };
  },
});
