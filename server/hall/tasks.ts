/*
 * Defines the lists of tasks and the code that shows such a list and gives its rewards, which
 * other modules use for lists of their own. A task stores no progress: that is computed on demand,
 * for instance from the player's statistics or the clock. Only claims are stored, by name, and
 * they are looked up from the moment that `since` returns. That is how a daily list opens again
 * without being reset.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { counted } from '../core/statistics';
import { seconds, startOfDay } from '../core/time';

export interface Task {
  title: string;
  goal: number;
  items: string;
  /**
   * Called anew whenever the list is shown or a reward is claimed. The result may exceed `goal`,
   * and it may also fall again, as a player's coins do.
   */
  progress(player: Player): number;
  /**
   * The name by which its claim is stored; otherwise that is its place in the list. A task that takes the place of
   * another needs one if it can be claimed only once.
   */
  reward?: string;
}

/**
 * Makes a progress that is 1 during these hours and 0 otherwise, so with a goal of 1 the reward
 * can be claimed only then. `to` is excluded: `between(9, 10)` holds from 9:00 until just before
 * 10:00. The hours are those of the server's time zone, and a span across midnight would never
 * match.
 */
const between = (from: number, to: number) => () => {
  const hour = new Date(clock.date()).getHours();
  return Number(hour >= from && hour < to);
};
const TIMED: Task[] = [
  { title: '早间补给 9:00-10:00', goal: 1, items: '1001:10000', progress: between(9, 10) },
  { title: '午间补给 12:00-13:00', goal: 1, items: '1001:20000', progress: between(12, 13) },
  { title: '傍晚补给 18:00-19:00', goal: 1, items: '1001:20000', progress: between(18, 19) },
  { title: '夜间补给 21:00-22:00', goal: 1, items: '1001:30000', progress: between(21, 22) },
];

// The client leads from unfinished achievements and daily tasks to the rooms, so all of them can be done there.
const ACHIEVEMENTS: Task[] = [
  { title: '拥有100万金币', goal: 1_000_000, items: '1002:20', progress: (player) => player.coins },
  { title: '击落100架飞机', goal: 100, items: '1001:50000', progress: (player) => counted(player, 'kills').ever },
  { title: '击落1000架飞机', goal: 1000, items: '1001:300000', progress: (player) => counted(player, 'kills').ever },
  { title: '打开10个红包', goal: 10, items: '1201:10', progress: (player) => counted(player, 'envelopes').ever },
  {
    title: '打开100个红包',
    goal: 100,
    items: '1203:10',
    // The name below replaces `achievement 5`, which the place in the list would give, so a claim
    // stored under that name doesn't count for this task.
    progress: (player) => counted(player, 'envelopes').ever,
    reward: 'achievement: 100 envelopes',
  },
  {
    title: '开炮10000次',
    goal: 10_000,
    items: '1002:50',
    progress: (player) => counted(player, 'shots').ever,
    reward: 'achievement: 10000 shots',
  },
];

const DAILY: Task[] = [
  { title: '每日登录', goal: 1, items: '1001:5000', progress: () => 1 },
  { title: '击落10架飞机', goal: 10, items: '1202:2', progress: (player) => counted(player, 'kills').today },
  { title: '开炮500次', goal: 500, items: '1001:20000', progress: (player) => counted(player, 'shots').today },
  { title: '击落50架飞机', goal: 50, items: '1001:30000', progress: (player) => counted(player, 'kills').today },
  { title: '打开3个红包', goal: 3, items: '1201:2', progress: (player) => counted(player, 'envelopes').today },
  { title: '开炮2000次', goal: 2000, items: '1203:2', progress: (player) => counted(player, 'shots').today },
  { title: '兑换1次红包券', goal: 1, items: '1001:50000', progress: (player) => counted(player, 'exchanges').today },
  {
    title: '游戏中获得100万金币',
    goal: 1_000_000,
    items: '1002:10',
    progress: (player) => counted(player, 'coins').today,
  },
];

/** Extra vouchers for winning vouchers in rooms. */
const VOUCHER_TASKS: Task[] = [10, 50, 100].map((goal) => ({
  title: `游戏中获得${goal}红包券`,
  goal,
  items: `1003:${goal / 5}`,
  progress: (player) => counted(player, 'vouchers').today,
}));

/** Lists tasks and gives their rewards. `since` returns when today began, for tasks that can be done again each day. */
export function taskList(name: string, tasks: Task[], since = () => 0) {
  // The name counts from 1: the second daily task is stored as `daily task 2`. Moving tasks within
  // a list therefore hands their stored claims to other tasks, unless they have a `reward`, and
  // two lists with the same name would share claims.
  const rewardOf = (index: number) => tasks[index].reward ?? `${name} ${index + 1}`;
  return {
    // Progress is cut off at the goal, so 130 kills of 100 show as 100. The claim is looked up by
    // the same name and start that `take` uses; if the two differed, a reward already taken would
    // look open.
    show: (player: Player) =>
      tasks.map(({ title, goal, items, progress }, index) => ({
        id: index + 1,
        title,
        allNum: goal,
        curNum: Math.min(progress(player), goal),
        nowTime: seconds(),
        recvState: Number(isTaken(player, rewardOf(index), since())),
        items,
      })),
    take(player: Player, id: number) {
      // Ids are places counted from 1, so 0 and numbers beyond the end find no task.
      const task = tasks[id - 1];
      if (!task) return refusal('没有这个任务');
      const result = claim(player, rewardOf(id - 1), task.items, task.progress(player) >= task.goal, since());
      // This is 1 only if this very call gave the reward.
      return { ...result, recvState: Number(result.code === 0) };
    },
  };
}
const timed = taskList('timed gift', TIMED, startOfDay);
/**
 * Without a start of its own the list counts claims from 0, so an achievement doesn't open again
 * the next day.
 */
const achievements = taskList('achievement', ACHIEVEMENTS);
const daily = taskList('daily task', DAILY, startOfDay);
/**
 * Each goal pays a fifth of itself: 10, 50 and 100 vouchers won bring 2, 10 and 20 more.
 */
const vouchers = taskList('voucher task', VOUCHER_TASKS, startOfDay);

/**
 * `show` can be taken out of its object because it reads the tasks from its closure and not
 * through `this`.
 */
const shown =
  ({ show }: ReturnType<typeof taskList>) =>
  (player: Player) => ({ list: show(player) });

export default hallAnswers({
  [CMD_HALL.INTO_TIME_GIFT]: shown(timed),
  [CMD_HALL.INTO_TASK_WIN]: shown(achievements),
  [CMD_HALL.INTO_DAY_TASK]: shown(daily),
  [CMD_HALL.DO_TIME_GIFT]: (player, { id }) => timed.take(player, id),
  [CMD_HALL.DO_TASK_WIN]: (player, { id }) => achievements.take(player, id),
  [CMD_HALL.DO_DAY_TASK]: (player, { id }) => daily.take(player, id),

  [CMD_HALL.OPEN_TASK_INFO]: () => ({ isOpen: true }),
  [CMD_HALL.DAYTASK_INFO]: (player) => ({
    startTime: startOfDay(),
    endTime: startOfDay(1),
    list: vouchers.show(player),
  }),
  [CMD_HALL.DODAYTASK]: (player, { id }) => vouchers.take(player, id),
});
