/*
 * Sells a fund in three stages, whose rewards a player claims by completing tasks. `stageOf` finds
 * the current stage from the claimed tasks, so no stage number is stored. Sale, display and claims
 * all depend on it: only the current stage can be bought, and only its tasks can be taken.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { refusal } from '../core/claims';
import { percentOf } from '../core/goods';
import type { Player } from '../core/players';
import { counted, type Statistic } from '../core/statistics';
import { type Pack, sell, timesBought } from './payments';
import { type Task, taskList } from './tasks';

/**
 * Builds a task on a statistic.
 */
const goal = (verb: string, unit: string, amount: number, statistic: Statistic, items: string): Task => ({
  title: `${verb}${amount}${unit}`,
  goal: amount,
  items,
  // Reads the count of all time, so what a player did before buying the stage counts as well.
  progress: (player) => counted(player, statistic).ever,
});

/**
 * Level 2 asks for 200 percent of the items.
 */
const times = (factor: number, items: string) => percentOf(100 * factor, items);

/**
 * The stages of the growth fund. A purchase unlocks a stage's rewards; the next stage follows when all are claimed. By
 * the shop's prices, and with 100 vouchers for one yuan, the rewards are worth `yuan`.
 */
const STAGES = [1, 2, 3].map((level) => ({
  level,
  yuan: 100 * level,
  pack: { id: 360 + level, name: `成长基金第${level}阶段`, price: 30 * level, gold: 2_000_000 * level } satisfies Pack,
  tasks: taskList(`growth fund ${level}`, [
    {
      title: '拥有100万金币',
      goal: 1_000_000,
      items: times(level, '1003:10|1002:100'),
      // This is the present balance and not a running total, so progress can fall again when coins
      // are spent.
      progress: (player) => player.coins,
    },
    goal('开炮', '次', 2000 * level, 'shots', times(level, '1003:20|1001:1000000')),
    goal('击落', '架飞机', 200 * level, 'kills', times(level, '1003:20|1201:5|1202:8')),
    goal('打开', '个红包', 10 * level, 'envelopes', times(level, '1003:50|1203:5')),
    goal('累计签到', '天', 3 * level, 'signIns', times(level, '1001:3000000')),
    goal('幸运抽奖', '次', 10 * level, 'draws', times(level, '1003:100|1002:200')),
  ]),
}));

/**
 * Has no start time, so a stage bought once stays bought.
 */
const isBought = (player: Player, { id }: Pack) => timesBought(player, id) > 0;
/**
 * A `recvState` of 1 means claimed; a task that is merely completed does not count.
 */
const isThrough = (player: Player, { tasks }: (typeof STAGES)[number]) =>
  tasks.show(player).every(({ recvState }) => recvState === 1);
/**
 * When all stages are through, the last one stays current, and only then does the client see
 * `isFinish`.
 */
const stageOf = (player: Player) => STAGES.find((stage) => !isThrough(player, stage)) ?? STAGES[STAGES.length - 1];

// `left` is 1 for the current stage until it is bought, otherwise 0. It compares pack objects, so
// it needs the very objects listed here.
sell(
  STAGES.map(({ pack }) => pack),
  { left: (player, pack) => Number(stageOf(player).pack === pack && !isBought(player, pack)) },
);

export default hallAnswers({
  [CMD_HALL.GROWTH_FUND_INFO]: (player) => {
    const stage = stageOf(player);
    return {
      ...stage.pack,
      yuan: stage.yuan,
      isBuy: isBought(player, stage.pack),
      isFinish: isThrough(player, stage),
      list: stage.tasks.show(player).map(({ id, title, curNum, allNum, recvState, items }) => ({
        level: stage.level,
        id,
        title,
        currentNum: curNum,
        totalNum: allNum,
        isGet: recvState === 1,
        itemList: items,
      })),
    };
  },

  [CMD_HALL.GROWTH_FUND_TAKE]: (player, { level, id }) => {
    const stage = stageOf(player);
    // The level must match too, because task ids alone do not tell the stages apart. After a
    // stage's last claim the next one is current and must be bought first.
    const isOpen = stage.level === level && isBought(player, stage.pack);
    return isOpen ? stage.tasks.take(player, id) : refusal('请先激活成长基金');
  },
});
