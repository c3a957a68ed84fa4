import { type Player, partOf } from './players';
import { dayBefore, startOfDay } from './time';

/**
 * What is counted for each player. `coins` are those won in rooms, `race` those for the daily race, `mammon` those from
 * the God of Wealth.
 */
export type Statistic =
  'shots' | 'kills' | 'coins' | 'race' | 'mammon' | 'vouchers' | 'envelopes' | 'signIns' | 'draws' | 'exchanges';

interface Count {
  ever: number;
  today: number;
  yesterday: number;
  /** When the day of `today` began, in seconds. */
  day: number;
}
/** The hour at which one daily race ends and the next begins. */
export const RACE_END = 18;
const dayOf = (statistic: Statistic, days = 0) => startOfDay(days, statistic === 'race' ? RACE_END : 0);

const counts = partOf('deeds', (): Partial<Record<Statistic, Count>> => ({}));

/** Adds to a player's count. Tasks, rankings and activities read these counts. */
export function count(player: Player, statistic: Statistic, times = 1) {
  const known = counted(player, statistic);
  counts(player)[statistic] = { ...known, ever: known.ever + times, today: known.today + times };
}

export function counted(player: Player, statistic: Statistic): Count {
  const day = dayOf(statistic);
  const known = { ever: 0, today: 0, yesterday: 0, day, ...counts(player)[statistic] };
  if (known.day === day) return known;
  return { ...known, today: 0, yesterday: known.day === dayOf(statistic, -1) ? known.today : 0, day };
}

/** How much a player's count grew on the day with this start: the last day on which it did, or the one before that. */
export function countOn(player: Player, statistic: Statistic, day: number): number {
  const known = counts(player)[statistic];
  if (day === known?.day) return known.today;
  return known && day === dayBefore(known.day) ? known.yesterday : 0;
}

/** The starts of the finished days on which a player's count grew, as far as they are known. */
export function pastDays(player: Player, statistic: Statistic): number[] {
  const known = counts(player)[statistic];
  if (!known) return [];
  const today = dayOf(statistic);
  return [dayBefore(known.day), known.day].filter((day) => day < today && countOn(player, statistic, day) > 0);
}
