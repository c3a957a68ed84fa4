import { clock } from './clock';
import type { Player } from './players';
import { seconds, startOfWeek } from './time';

/** The first day of each festival, and the day after its last. */
const DATES = {
  wealth: ['02-01', '03-01'],
  sevenNights: ['08-01', '09-01'],
  doubleFestival: ['09-18', '10-08'],
  doubleEleven: ['11-01', '11-13'],
} as const;
export type Festival = keyof typeof DATES;

/** When this year's festival starts and ends, in seconds. */
function datesOf(festival: Festival) {
  const year = new Date(clock.date()).getFullYear();
  return DATES[festival].map((day) => new Date(`${year}-${day}T00:00`).getTime() / 1000);
}

export function isCelebrated(player: Player, festival: Festival) {
  const [start, end] = datesOf(festival);
  return player.seesAll || (start <= seconds() && seconds() < end);
}

/**
 * When the festival starts and ends, in seconds. On other days this is the current week, or the period that `startOf`
 * defines: players who see all festivals always have one.
 */
function periodOf(festival: Festival, startOf: typeof startOfWeek) {
  const [start, end] = datesOf(festival);
  if (seconds() < start) return [startOf(), Math.min(startOf(1), start)];
  if (seconds() < end) return [start, end];
  return [Math.max(startOf(), end), startOf(1)];
}

/** In the fields of messages. It ends with the last second of a day, since popups name that day. */
const asFields = ([startTime, end]: number[]) => ({ startTime, endTime: end - 1 });

export const festivalTime = (festival: Festival, startOf = startOfWeek) => asFields(periodOf(festival, startOf));

/** What popups show: this year's festival, also to players who have a popup open when it ends. */
export const shownTime = (player: Player, festival: Festival, startOf = startOfWeek) =>
  player.seesAll ? festivalTime(festival, startOf) : asFields(datesOf(festival));
