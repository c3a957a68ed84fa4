import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

// What the screens know of a new player's seven days.

export type NoviceWeek = NonNullable<typeof TaskSystemInfo.Novice7dayInfo>;
export type NoviceDay = NoviceWeek['list'][number];
export type NoviceTask = NoviceDay['list'][number];

/** The ticket takes so many yuan. */
export const FULL = 100;

/** How a task stands; in this order they are listed. */
const STATES = ['ready', 'undone', 'taken'] as const;
export const stateOf = ({ currentNum, targetNum, isGet }: NoviceTask): (typeof STATES)[number] =>
  isGet ? 'taken' : currentNum < targetNum ? 'undone' : 'ready';
export const inOrder = (tasks: NoviceTask[]) =>
  tasks.toSorted((a, b) => STATES.indexOf(stateOf(a)) - STATES.indexOf(stateOf(b)));

/** A day's points open its red envelope. */
export const envelopeOf = ({ isOpen, currentScore, targetScore }: NoviceDay) =>
  isOpen ? 'opened' : currentScore < targetScore ? 'closed' : 'ready';

export const isDayWaiting = (day: NoviceDay) =>
  envelopeOf(day) === 'ready' || day.list.some((task) => stateOf(task) === 'ready');
/** One of the days that have come has an envelope to open or a task to claim. */
export const isWeekWaiting = ({ dayIndex, list }: NoviceWeek) =>
  list.some((day) => day.day <= dayIndex && isDayWaiting(day));
/** Nothing more comes of it for this player. */
export const isWeekOver = ({ isFinish, leftTime }: NoviceWeek) => isFinish || leftTime <= 0;
