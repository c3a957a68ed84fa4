import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

// The states of a new player's seven days, used by the screens.

export type NoviceWeek = NonNullable<typeof TaskSystemInfo.Novice7dayInfo>;
export type NoviceDay = NoviceWeek['list'][number];
export type NoviceTask = NoviceDay['list'][number];

/** The ticket is worth this many yuan. */
export const FULL = 100;

/** The states of a task, in the order of the list. */
const STATES = ['ready', 'undone', 'taken'] as const;
export const stateOf = ({ currentNum, targetNum, isGet }: NoviceTask): (typeof STATES)[number] =>
  isGet ? 'taken' : currentNum < targetNum ? 'undone' : 'ready';
export const inOrder = (tasks: NoviceTask[]) =>
  tasks.toSorted((a, b) => STATES.indexOf(stateOf(a)) - STATES.indexOf(stateOf(b)));

/** The state of a day's red envelope, which opens with enough points. */
export const envelopeOf = ({ isOpen, currentScore, targetScore }: NoviceDay) =>
  isOpen ? 'opened' : currentScore < targetScore ? 'closed' : 'ready';

export const isDayWaiting = (day: NoviceDay) =>
  envelopeOf(day) === 'ready' || day.list.some((task) => stateOf(task) === 'ready');
/** Whether any day so far has an envelope to open or a task to claim. */
export const isWeekWaiting = ({ dayIndex, list }: NoviceWeek) =>
  list.some((day) => day.day <= dayIndex && isDayWaiting(day));
/** Whether the player has finished or run out of time. */
export const isWeekOver = ({ isFinish, leftTime }: NoviceWeek) => isFinish || leftTime <= 0;
