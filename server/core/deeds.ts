import { type Player, partOf } from './players';
import { startOfDay } from './time';

/** What a player did: shots fired, planes shot down, coins won in rooms and those from the God of Wealth, … */
export type Deed =
  'shots' | 'kills' | 'coins' | 'mammon' | 'vouchers' | 'envelopes' | 'signIns' | 'draws' | 'exchanges';

interface Count {
  ever: number;
  today: number;
  yesterday: number;
  /** When the day that `today` counts began. */
  day: number;
}
const counts = partOf('deeds', (): Partial<Record<Deed, Count>> => ({}));

/** Tasks, rankings and activities go by what is counted here. */
export function count(player: Player, deed: Deed, times = 1) {
  const known = done(player, deed);
  counts(player)[deed] = { ...known, ever: known.ever + times, today: known.today + times };
}

export function done(player: Player, deed: Deed): Count {
  const day = startOfDay();
  const known = { ever: 0, today: 0, yesterday: 0, day, ...counts(player)[deed] };
  if (known.day === day) return known;
  return { ...known, today: 0, yesterday: known.day === startOfDay(-1) ? known.today : 0, day };
}
