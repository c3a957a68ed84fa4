import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import { type Player, partOf } from '../core/players';
import { counted, type Statistic } from '../core/statistics';
import { DAY, daysSince, seconds } from '../core/time';

const DAYS = 7;
/** Points that open a day's envelope, and points for each task. */
const TARGET = 60;
const SCORE = 20;

/** Yuan in each day's envelope. All seven make the 100 yuan that can be exchanged. */
const ENVELOPES = [35.5, 20, 12, 10, 8.5, 8, 6];

/** The seven days of a new player. */
const novice = partOf('novice', () => ({ since: seconds(), opened: [] as number[], isCashed: false, isOver: false }));

/** Seconds until the seven days are over. */
export const noviceLeft = (player: Player) => Math.max(0, novice(player).since + DAYS * DAY - seconds());
/** Whether all envelopes are open, which together are worth 100 yuan. */
export const isWeekFull = (player: Player) => novice(player).opened.length === DAYS;
/** Called when the ticket was used: the activity is finished once all finished tasks are claimed, too. */
export function endWeek(player: Player) {
  novice(player).isCashed = true;
}

const total = (player: Player) => novice(player).opened.reduce((sum, day) => sum + ENVELOPES[day - 1], 0);
const today = (player: Player) => daysSince(novice(player).since) + 1;
/** Whether this day has come. */
const hasCome = (player: Player, day: number) => day >= 1 && day <= Math.min(DAYS, today(player));

const tasksOf = (player: Player, day: number) => {
  const task = (title: string, statistic: Statistic, goal: number, items: string) => ({
    title,
    goal,
    items,
    now: counted(player, statistic).ever,
  });
  return [
    { title: `第${day}天登录`, goal: 1, now: Number(today(player) >= day), items: `1001:${day * 5000}|1201:1` },
    task(`累计击落${day * 20}架飞机`, 'kills', day * 20, `1001:${day * 10_000}`),
    task(`累计签到${day}天`, 'signIns', day, `1002:${day * 5}|1203:1`),
    task(`累计开炮${day * 200}次`, 'shots', day * 200, `1001:${day * 10_000}|1202:1`),
    task(`累计打开${day}个红包`, 'envelopes', day, `1001:${day * 20_000}|1201:2`),
  ];
};
const rewardOf = (day: number, id: number) => `novice day ${day}: ${id}`;

function dayOf(player: Player, day: number) {
  const list = tasksOf(player, day).map(({ title, goal, now, items }, index) => ({
    id: index + 1,
    score: SCORE,
    title,
    currentNum: Math.min(now, goal),
    targetNum: goal,
    itemList: items,
    isGet: isTaken(player, rewardOf(day, index + 1)),
  }));
  return {
    day,
    currentScore: list.reduce((sum, { isGet, score }) => sum + (isGet ? score : 0), 0),
    targetScore: TARGET,
    isOpen: novice(player).opened.includes(day),
    openPacket: ENVELOPES[day - 1],
    list,
  };
}

export default hallAnswers({
  [CMD_HALL.INTO_7DAY_TASK]: (player) => {
    const list = ENVELOPES.map((_, index) => dayOf(player, index + 1));
    const isWaiting = list.some((day) =>
      day.list.some(({ isGet, currentNum, targetNum }) => !isGet && currentNum >= targetNum),
    );
    const week = novice(player);
    // Once over, it stays over, even if the player finishes another task.
    week.isOver ||= week.isCashed && !isWaiting;
    return {
      leftTime: noviceLeft(player),
      dayIndex: today(player),
      redPacket: total(player),
      isFinish: week.isOver,
      list,
    };
  },

  [CMD_HALL.DO_NOVICE_7DAY_TASK]: (player, { day, id }) => {
    const task = hasCome(player, day) ? tasksOf(player, day)[id - 1] : undefined;
    const result = task ? claim(player, rewardOf(day, id), task.items, task.now >= task.goal) : refusal('任务还未解锁');
    return { ...result, recvState: Number(result.code === 0) };
  },

  [CMD_HALL.OPEN_7DAY_TASK_PACKET]: (player, { day }) => {
    const { opened } = novice(player);
    const isReady = hasCome(player, day) && dayOf(player, day).currentScore >= TARGET;
    if (!isReady || opened.includes(day)) return refusal(isReady ? '已经领取!' : '积分不足!');
    opened.push(day);
    return {
      code: 0,
      redPacket: total(player),
      curPacket: ENVELOPES[day - 1],
    };
  },
});
