/*
 * Sells tiers of daily tasks and pays out their rewards. Buying a tier stores the player's counts
 * at that moment, and progress is today's count less the stored one. Rewards are claimed under a
 * key made of tier and task, looked up from the start of the day, and these claims also decide
 * whether another tier can be bought.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { FormatNumToString } from '~/common/tool/format';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import { type Player, partOf } from '../core/players';
import { counted, type Statistic } from '../core/statistics';
import { startOfDay, startOfWeek } from '../core/time';
import { type Pack, sell, timesBought } from './payments';

interface Tier extends Pack {
  level: number;
  oldPrice: number;
  gold: number;
  gift: number;
  /** Vouchers for finishing all tasks of the tier. */
  allpresent: number;
}

/** A tier is bought for one day. Each asks and gives more than the one before. */
const TIERS: Tier[] = ['青铜', '钻石', '王者', '至尊'].map((name, index) => ({
  id: 231 + index,
  level: index + 1,
  name: `${name}悬赏`,
  price: [6, 18, 30, 68][index]!,
  oldPrice: [12, 36, 68, 128][index]!,
  gold: [700_000, 2_200_000, 3_800_000, 9_000_000][index]!,
  gift: 0,
  allpresent: [20, 60, 100, 250][index]!,
}));

/** The tasks of the first tier. The others ask and give a multiple of it. */
const TASKS: { statistic: Statistic; name(total: string): string; total: number; vouchers: number }[] = [
  { statistic: 'kills', name: (total) => `击落${total}架飞机`, total: 50, vouchers: 20 },
  { statistic: 'coins', name: (total) => `赢得${total}金币`, total: 200_000, vouchers: 30 },
  { statistic: 'envelopes', name: (total) => `打开${total}个红包`, total: 2, vouchers: 50 },
];

/** The player's counts when he bought a tier: only what he does after that counts for it. */
const countsAtStart = partOf('bounties', (): Record<number, Partial<Record<Statistic, number>>> => ({}));

/**
 * Purchases are looked up from the start of the day, so a tier lapses when the day changes,
 * however late it was bought.
 */
const isActive = (player: Player, tier: Tier) => timesBought(player, tier.id, startOfDay()) > 0;

function tasksOf(player: Player, tier: Tier) {
  const { level } = tier;
  // This is false while the tier isn't active, which leaves the progress at 0. Counts stored on an
  // earlier day are therefore not used, and the next purchase replaces them.
  const before = isActive(player, tier) && countsAtStart(player)[level];
  return TASKS.map(({ statistic, name, total, vouchers }, index) => {
    const totalNum = total * level;
    // At level 2 the first task asks for 100 kills. A player with 70 kills today at the purchase
    // and 130 now has a count of 60. The answer caps the count at the total.
    const count = before ? counted(player, statistic).today - (before[statistic] ?? 0) : 0;
    return {
      id: index + 1,
      taskType: index + 1,
      currentNum: Math.min(count, totalNum),
      totalNum,
      name: name(FormatNumToString(totalNum)),
      isGet: isTaken(player, `bounty ${level} ${index + 1}`, startOfDay()),
      itemList: `1003:${vouchers * level}`,
    };
  });
}

/** The next tier can be bought when all tasks of the current one are done. */
function canActivate(player: Player, tier: Tier) {
  const running = TIERS.filter((one) => isActive(player, one));
  // With nothing running, every() holds for the empty list and the purchase is open. isGet means
  // claimed, so a finished task whose reward still waits keeps further tiers closed.
  return !running.includes(tier) && running.every((one) => tasksOf(player, one).every(({ isGet }) => isGet));
}
sell(TIERS, {
  left: (player, tier) => Number(canActivate(player, tier)),
  bought(player, { level }) {
    countsAtStart(player)[level] = Object.fromEntries(
      TASKS.map(({ statistic }) => [statistic, counted(player, statistic).today]),
    );
  },
});

export default hallAnswers({
  [CMD_HALL.BOUNTYSTATE]: () => ({ isOpen: true }),

  [CMD_HALL.BOUNTYINFOMATION]: (player) => ({
    startTime: startOfWeek(),
    endTime: startOfWeek(1) - 1,
    list: TIERS.map((tier) => ({
      level: tier.level,
      allpresent: tier.allpresent,
      isActive: isActive(player, tier),
      isCanActive: canActivate(player, tier),
      payOrder: { ...tier, goodType: 1 },
      list: tasksOf(player, tier),
    })),
  }),

  [CMD_HALL.BOUNTYTASK]: (player, { level, id }) => {
    const tier = TIERS.find((one) => one.level === level);
    // An unknown level or an inactive tier gives an empty list, so no task is found and the
    // request is refused below.
    const tasks = tier && isActive(player, tier) ? tasksOf(player, tier) : [];
    const task = tasks.find((one) => one.id === id);
    if (!tier || !task) return { ...refusal('任务未激活'), recvState: 0 };
    // The requested task is left out of the check, since its own claim is only made further down.
    // The claim that completes the tier carries the bonus too: at level 1, with the kills task
    // last, the items are 1003:20|1003:20.
    const isLast = tasks.every((one) => one === task || one.isGet);
    const items = isLast ? `${task.itemList}|1003:${tier.allpresent}` : task.itemList;
    const isDone = task.currentNum >= task.totalNum;
    const result = claim(player, `bounty ${level} ${id}`, items, isDone, startOfDay());
    // The tasks are read again so that the claim just made is included. Task 1 sets the lowest
    // bit: with tasks 1 and 3 claimed the value is 1 + 4 = 5.
    const recvState = tasksOf(player, tier).reduce((bits, { isGet }, index) => bits | (Number(isGet) << index), 0);
    return { ...result, recvState };
  },

  [CMD_HALL.BOUNTYCHECK]: (player, { level }) => {
    const tier = TIERS.find((one) => one.level === level);
    return {
      state: tier !== undefined && canActivate(player, tier),
    };
  },
});
