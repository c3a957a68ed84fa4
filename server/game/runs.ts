import { COINS, give } from '../core/players';
import type { Seat } from './table';

/** A weapon or a game under way; what it has won is paid when it ends, as the client counts it. */
interface Run {
  /** Which weapon or game: two catches can bring the same twice. */
  what: object;
  stake: number;
  score: number;
  /** Hits or guesses that are left. */
  left: number;
}
const runs = new WeakMap<Seat, Set<Run>>();

/** The stake of a special catch that is still to be played out. Nobody plays one out twice. */
export function redeem({ prizes }: Seat, type: number): number | undefined {
  for (const [id, prize] of prizes) {
    if (prize.type !== type) continue;
    prizes.delete(id);
    return prize.stake;
  }
  return undefined;
}

export function begin(seat: Seat, run: Run): Run {
  runs.set(seat, (runs.get(seat) ?? new Set()).add(run));
  return run;
}

export const runsOf = (seat: Seat, what: object) => [...(runs.get(seat) ?? [])].filter((run) => run.what === what);

export function finish(seat: Seat, run: Run) {
  if (runs.get(seat)?.delete(run)) give(seat.player, COINS, run.score);
}

/** Pays whoever leaves in the middle of something. */
export function finishAll(seat: Seat) {
  for (const run of runs.get(seat) ?? []) finish(seat, run);
}
