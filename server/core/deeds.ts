import { type Player, partOf } from './players';
import { startOfDay } from './time';

/**
 * What a player did: shots fired, planes shot down, coins won in rooms, those for the race of the day and those from the
 * God of Wealth, …
 */
export type Deed =
  'shots' | 'kills' | 'coins' | 'race' | 'mammon' | 'vouchers' | 'envelopes' | 'signIns' | 'draws' | 'exchanges';

interface Count {
  ever: number;
  today: number;
  yesterday: number;
  /** When the day that `today` counts began. */
  day: number;
}
/** The hour at which the race ends, and the next one begins. */
export const RACE_END = 18;
const dayOf = (deed: Deed, days = 0) => startOfDay(days, deed === 'race' ? RACE_END : 0);

const counts = partOf('deeds', (): Partial<Record<Deed, Count>> => ({}));

/** Tasks, rankings and activities go by what is counted here. */
export function count(player: Player, deed: Deed, times = 1) {
  const known = done(player, deed);
  counts(player)[deed] = { ...known, ever: known.ever + times, today: known.today + times };
}

export function done(player: Player, deed: Deed): Count {
  const day = dayOf(deed);
  const known = { ever: 0, today: 0, yesterday: 0, day, ...counts(player)[deed] };
  if (known.day === day) return known;
  return { ...known, today: 0, yesterday: known.day === dayOf(deed, -1) ? known.today : 0, day };
}
