import { isGame } from '~/common/define/targets';
import { COINS, give, type Player } from '../core/players';
import { sendMail } from '../hall/mail';
import { tellCatch } from './shots';
import type { Prize, Seat } from './table';

/** A weapon or a game under way; what it has won is paid when it ends, as the client counts it. */
interface Run {
  /** Which weapon or game: two catches can bring the same twice. */
  what: object;
  stake: number;
  score: number;
  /** Hits or guesses that are left. */
  left: number;
  /** What has brought it, unless it was a skin. */
  prize?: Prize;
  /** Says how it stands to whoever has not heard it begin. */
  tell(to: Player): void;
}
const runs = new WeakMap<Seat, Set<Run>>();

/** Takes a special catch that is still to be played out. Nobody plays one out twice. */
export function redeem({ prizes }: Seat, type: number): Prize | undefined {
  const prize = [...prizes.values()].find((one) => one.type === type);
  if (prize) prizes.delete(prize.id);
  return prize;
}

export function begin(seat: Seat, run: Run): Run {
  runs.set(seat, (runs.get(seat) ?? new Set()).add(run));
  return run;
}

export const runsOf = (seat: Seat, what: object) => [...(runs.get(seat) ?? [])].filter((run) => run.what === what);

/** Whoever asks again for what runs already has lost the answer with his connection, and gets it anew. */
export function remind(seat: Seat, what: object): boolean {
  const [run] = runsOf(seat, what);
  run?.tell(seat.player);
  return run !== undefined;
}

export function finish(seat: Seat, run: Run) {
  if (runs.get(seat)?.delete(run)) give(seat.player, COINS, run.score);
}

/** Tells the table what has ended; a player who is away hears it when he is back. */
export function tellEnd({ table, player, isAway, missed }: Seat, tell: (to: Player[]) => void) {
  tell(table.players);
  if (isAway) missed.push(() => tell([player]));
}

/** Pays whoever leaves in the middle of something. He is gone by then, so a mail tells him. */
export function finishAll(seat: Seat) {
  let won = 0;
  for (const run of runs.get(seat) ?? []) {
    finish(seat, run);
    won += run.score;
  }
  if (won) sendMail(seat.player, '战斗结算', `您离开牌桌时仍有战斗在进行，已为您结算${won}金币。`);
}

/**
 * Sends a player who has just come in what is played at the table. Of his own weapons and games he gets only the catch:
 * his client may have lost it with the connection or the page, and asks for the rest itself.
 */
export function tellRuns({ table, player }: Seat) {
  for (const seat of table.seats.values()) {
    for (const { prize, tell } of runs.get(seat) ?? []) {
      if (prize) retell(seat, prize, player);
      if (seat.player !== player) tell(player);
    }
    for (const prize of seat.prizes.values()) if (isGame(prize.type)) retell(seat, prize, player);
  }
}

const retell = (seat: Seat, prize: Prize, to: Player) =>
  tellCatch(seat, prize, { fishScore: 0, fishMulti: 0, fireSupply: prize.supply }, [to]);
