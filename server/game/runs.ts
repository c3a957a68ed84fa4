import { CMD_HALL } from '~/common/define/CMD_HALL';
import { isGame } from '~/common/define/targets';
import { push } from '../core/answers';
import { COINS, give, type Player } from '../core/players';
import { sendMail } from '../hall/mail';
import { pushCatch } from './shots';
import type { Prize, Seat } from './table';
import { bonusOf } from './targets';

/** A running weapon or game. Its coins are paid when it ends, as on the client. */
interface Run {
  /** Identifies the weapon or game. Two catches can start the same one twice. */
  what: object;
  stake: number;
  score: number;
  /** Hits or guesses left. */
  left: number;
  /** The catch that started it; none if a skin did. */
  prize?: Prize;
  /** Sends the current state to a player who missed the start. */
  send(to: Player): void;
}
const runs = new WeakMap<Seat, Set<Run>>();

/** Takes a prize that has not been used yet, so that nobody uses one twice. */
export function takePrize({ prizes }: Seat, type: number): Prize | undefined {
  const prize = [...prizes.values()].find((one) => one.type === type);
  if (prize) prizes.delete(prize.id);
  return prize;
}

export function startRun(seat: Seat, run: Run): Run {
  runs.set(seat, (runs.get(seat) ?? new Set()).add(run));
  return run;
}

export const runsOf = (seat: Seat, what: object) => [...(runs.get(seat) ?? [])].filter((run) => run.what === what);

/** Returns whether this is running already, and sends its start again: the client has lost the first answer. */
export function resendIfRunning(seat: Seat, what: object): boolean {
  const [run] = runsOf(seat, what);
  run?.send(seat.player);
  return run !== undefined;
}

export function finishRun(seat: Seat, run: Run) {
  if (runs.get(seat)?.delete(run)) give(seat.player, COINS, run.score);
}

/** Sends a result to the table. A player who is away receives it when he is back. */
export function pushResult({ table, player, isAway, missed }: Seat, send: (to: Player[]) => void) {
  send(table.players);
  if (isAway) missed.push(() => send([player]));
}

/**
 * Pays a player who leaves before his weapons or games have ended, and reports the coins by mail. Those that have not
 * begun pay their average.
 */
export function finishAllRuns(seat: Seat) {
  const { player, prizes } = seat;
  let won = 0;
  for (const run of runs.get(seat) ?? []) {
    finishRun(seat, run);
    won += run.score;
  }
  for (const { id, type, stake } of prizes.values()) {
    if (!isGame(type)) continue;
    prizes.delete(id);
    const average = stake * bonusOf(type);
    give(player, COINS, average);
    won += average;
  }
  // After a lost connection he may be in the hall already, where he has seen fewer coins.
  push(player, CMD_HALL.USER_SCORE, { gold: player.coins });
  if (won) sendMail(player, '战斗结算', `您离开牌桌时仍有战斗未完成，已为您结算${won}金币。`);
}

/**
 * Sends a player who has just joined all running weapons and games. Of his own he receives only the catch: his client
 * may have lost it with the connection or the page, and asks for the rest itself.
 */
export function pushRuns({ table, player }: Seat) {
  for (const seat of table.seats.values()) {
    for (const { prize, send } of runs.get(seat) ?? []) {
      if (prize) pushCatchAgain(seat, prize, player);
      if (seat.player !== player) send(player);
    }
    for (const prize of seat.prizes.values()) if (isGame(prize.type)) pushCatchAgain(seat, prize, player);
  }
}

const pushCatchAgain = (seat: Seat, prize: Prize, to: Player) =>
  pushCatch(seat, prize, { fishScore: 0, fishMulti: 0, fireSupply: prize.supply }, [to]);
