import { COINS, give } from '../core/players';
import type { Seat } from './table';

/** A weapon or a game under way; what it has won is paid when it ends, as the client counts it. */
export interface Run {
  stake: number;
  score: number;
}
const runs = new WeakMap<Seat, Map<object, Run>>();

/** The stake of a special catch that is still to be played out. Nobody plays one out twice. */
export function redeem({ prizes }: Seat, kind: number): number | undefined {
  for (const [id, prize] of prizes) {
    if (prize.kind !== kind) continue;
    prizes.delete(id);
    return prize.stake;
  }
  return undefined;
}

export function begin<R extends Run>(seat: Seat, what: object, run: R): R {
  const own = runs.get(seat) ?? new Map<object, Run>();
  runs.set(seat, own.set(what, run));
  return run;
}

/** Pays what something has won, once. */
export function finish(seat: Seat, what: object): number {
  const own = runs.get(seat);
  const score = own?.get(what)?.score ?? 0;
  own?.delete(what);
  give(seat.player, COINS, score);
  return score;
}

/** Pays whoever leaves in the middle of something. */
export function finishAll(seat: Seat) {
  for (const what of runs.get(seat)?.keys() ?? []) finish(seat, what);
}
