import { CMD_FISH } from '~/common/define/CMD_FISH';
import { FishType } from '~/common/define/targets';
import { random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { finishRun, pushResult, resendIfRunning, runsOf, startRun, takePrize } from './runs';
import { type Seat, seated } from './table';
import { bonusOf } from './targets';

const { FISH_MONEYTREE, FISH_MONKEY } = FishType;

/** The money tree. Each tap wins the next coins of a list, as long as the tree stands. */
const TREE = { lastTime: 10, clickSys: 2, clickMax: 8, fingerMax: 2 };
const TAPS = TREE.lastTime * (TREE.clickSys + TREE.clickMax);
const goldLists = new WeakMap<Seat, number[]>();

/** Double or nothing, up to six times. The base can't be lost. */
const GUESSES = { base: 10, rounds: 6 };

export function endGuessing(seat: Seat) {
  const [guess] = runsOf(seat, GUESSES);
  if (!guess) return;
  finishRun(seat, guess);
  const { score: gold, stake } = guess;
  const end = { curNum: gold / stake, gold, chairId: seat.chair };
  pushResult(seat, (to) => push(to, CMD_FISH.ENDMONKEYGIFT, end));
}

/** Starts the money tree, if the seat has won one. Returns whether it did. */
export function growTree(seat: Seat): boolean {
  const prize = !resendIfRunning(seat, TREE) && takePrize(seat, FISH_MONEYTREE);
  if (!prize) return false;
  const { stake } = prize;
  const { table, chair: chairID } = seat;
  // The average of `2 * random()` is 1.
  const goldList = Array.from({ length: TAPS }, () =>
    Math.round((stake * bonusOf(FISH_MONEYTREE) * 2 * random()) / TAPS),
  );
  goldLists.set(seat, goldList);
  const end = clock.now + TREE.lastTime;
  const send = (to: Player | Player[]) => {
    const lastTime = Math.round(end - clock.now);
    const status = { chairID, ...TREE, lastTime, status: 1, goldList };
    if (lastTime > 0) push(to, CMD_FISH.MONEYTREE_INFO, status);
  };
  const tree = startRun(seat, { what: TREE, prize, stake, score: 0, left: TAPS, send });
  send(table.players);
  // The client sends its last taps when the time is up.
  seat.after(TREE.lastTime + 1, () => {
    finishRun(seat, tree);
    push(table.players, CMD_FISH.MONEYTREE_INFO, { chairID, status: 0 });
    const result = { chairID, score: tree.score };
    pushResult(seat, (to) => push(to, CMD_FISH.MONEYTREE_FINISH, result));
  });
  return true;
}

export function shakeTree(seat: Seat, { clickNum, combo }: { clickNum: number; combo: number }) {
  const [tree] = runsOf(seat, TREE);
  if (!tree) return;
  const shaken = goldLists.get(seat)!.slice(0, Math.max(0, clickNum));
  // After a reload the client counts its taps from 0.
  tree.score = Math.max(
    tree.score,
    shaken.reduce((sum, gold) => sum + gold, 0),
  );
  const taps = { chairID: seat.chair, clickNum, combo, gold: tree.score };
  push(seat.table.others(seat), CMD_FISH.MONEYTREE_NOTICE, taps);
}

/** Starts the guessing game, if the seat has won one. Returns whether it did. */
export function startGuessing(seat: Seat): boolean {
  const prize = !resendIfRunning(seat, GUESSES) && takePrize(seat, FISH_MONKEY);
  if (!prize) return false;
  const { stake } = prize;
  const run = startRun(seat, {
    what: GUESSES,
    prize,
    stake,
    score: stake * GUESSES.base,
    left: GUESSES.rounds,
    send(to) {
      const curNum = run.score / stake;
      const start = { curNum, nextNum: 2 * curNum };
      // The others only see that he is playing.
      if (to === seat.player) push(to, CMD_FISH.STARTMONKEYGIFT, start);
    },
  });
  run.send(seat.player);
  return true;
}

export function guess(seat: Seat) {
  const run = runsOf(seat, GUESSES).find(({ left }) => left > 0);
  if (!run) return;
  run.left--;
  const win = random() < 0.5;
  run.score = win ? 2 * run.score : GUESSES.base * run.stake;
  const curNum = run.score / run.stake;
  const result = { win, curNum, nextNum: 2 * curNum };
  push(seat.player, CMD_FISH.DOMONKEYGIFT, result);
  // After a reload, the client doesn't know which guess is the last one.
  if (!win || !run.left) endGuessing(seat);
}

/** The games that special catches open. All results are drawn here; the client's own claims are ignored. */
export const prizeGameAnswers = gameAnswers({
  [CMD_FISH.MONEYTREE_INFO]: seated(growTree),
  [CMD_FISH.MONEYTREE_NOTICE]: seated(shakeTree),
  [CMD_FISH.STARTMONKEYGIFT]: seated(startGuessing),
  [CMD_FISH.DOMONKEYGIFT]: seated(guess),
  [CMD_FISH.ENDMONKEYGIFT]: seated(endGuessing),
});
