import { type Player, partOf } from './players';
import { startOfDay } from './time';

/** What a player did: shots fired, planes shot down, coins and vouchers won in rooms, envelopes opened, … */
export type Deed = 'shots' | 'kills' | 'coins' | 'vouchers' | 'envelopes' | 'signIns' | 'draws' | 'exchanges';

interface Count {
  ever: number;
  today: number;
  /** When the day that `today` counts began. */
  day: number;
}
const counts = partOf('deeds', (): Partial<Record<Deed, Count>> => ({}));

/** Tasks, rankings and activities go by what is counted here. */
export function count(player: Player, deed: Deed, times = 1) {
  const { ever, today, day } = done(player, deed);
  counts(player)[deed] = { ever: ever + times, today: today + times, day };
}

export function done(player: Player, deed: Deed): Count {
  const day = startOfDay();
  const known = counts(player)[deed] ?? { ever: 0, today: 0, day };
  return known.day === day ? known : { ...known, today: 0, day };
}
