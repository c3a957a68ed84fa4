import { CMD_FISH } from '~/common/define/CMD_FISH';
import { FishType } from '~/common/define/targets';
import { random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { begin, finish, redeem, remind, runsOf, tellEnd } from './runs';
import { type Seat, seated } from './table';
import { bonusOf } from './targets';

const { FISH_MONEYTREE, FISH_MONKEY } = FishType;

/** Each tap shakes the next coins of a list out of the tree, as long as it stands. */
const TREE = { lastTime: 10, clickSys: 2, clickMax: 8, fingerMax: 2 };
const TAPS = TREE.lastTime * (TREE.clickSys + TREE.clickMax);
const goldLists = new WeakMap<Seat, number[]>();

/** Double or nothing, up to six times; but the base stays. */
const GUESSES = { base: 10, rounds: 6 };

export function endGuessing(seat: Seat) {
  const [guess] = runsOf(seat, GUESSES);
  if (!guess) return;
  finish(seat, guess);
  const { score: gold, stake } = guess;
  const end = { curNum: gold / stake, gold, chairId: seat.chair };
  tellEnd(seat, (to) => push(to, CMD_FISH.ENDMONKEYGIFT, end));
}

/** Whether a tree grows: a catch has to have brought it. */
export function growTree(seat: Seat): boolean {
  const prize = !remind(seat, TREE) && redeem(seat, FISH_MONEYTREE);
  if (!prize) return false;
  const { stake } = prize;
  const { table, chair: chairID } = seat;
  // Twice a fraction is 1 on average.
  const goldList = Array.from({ length: TAPS }, () =>
    Math.round((stake * bonusOf(FISH_MONEYTREE) * 2 * random()) / TAPS),
  );
  goldLists.set(seat, goldList);
  const end = clock.now + TREE.lastTime;
  const tell = (to: Player | Player[]) => {
    const lastTime = Math.round(end - clock.now);
    const status = { chairID, ...TREE, lastTime, status: 1, goldList };
    if (lastTime > 0) push(to, CMD_FISH.MONEYTREE_INFO, status);
  };
  const tree = begin(seat, { what: TREE, prize, stake, score: 0, left: TAPS, tell });
  tell(table.players);
  // The last report comes when the time is up.
  seat.after(TREE.lastTime + 1, () => {
    finish(seat, tree);
    push(table.players, CMD_FISH.MONEYTREE_INFO, { chairID, status: 0 });
    const result = { chairID, score: tree.score };
    tellEnd(seat, (to) => push(to, CMD_FISH.MONEYTREE_FINISH, result));
  });
  return true;
}

export function shakeTree(seat: Seat, { clickNum, combo }: { clickNum: number; combo: number }) {
  const [tree] = runsOf(seat, TREE);
  if (!tree) return;
  const shaken = goldLists.get(seat)!.slice(0, Math.max(0, clickNum));
  // A client whose page was loaded again counts from 0.
  tree.score = Math.max(
    tree.score,
    shaken.reduce((sum, gold) => sum + gold, 0),
  );
  const taps = { chairID: seat.chair, clickNum, combo, gold: tree.score };
  push(seat.table.others(seat), CMD_FISH.MONEYTREE_NOTICE, taps);
}

/** Whether the guessing begins: a catch has to have brought it. */
export function startGuessing(seat: Seat): boolean {
  const prize = !remind(seat, GUESSES) && redeem(seat, FISH_MONKEY);
  if (!prize) return false;
  const { stake } = prize;
  const run = begin(seat, {
    ...{ what: GUESSES, prize, stake, score: stake * GUESSES.base, left: GUESSES.rounds },
    tell(to) {
      const curNum = run.score / stake;
      const start = { curNum, nextNum: 2 * curNum };
      // The others see no more than that he plays.
      if (to === seat.player) push(to, CMD_FISH.STARTMONKEYGIFT, start);
    },
  });
  run.tell(seat.player);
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
  if (!win) endGuessing(seat);
}

/** The games that a special catch opens. What the client says of its luck counts for nothing: all is drawn here. */
export const prizeGameAnswers = gameAnswers({
  [CMD_FISH.MONEYTREE_INFO]: seated(growTree),
  [CMD_FISH.MONEYTREE_NOTICE]: seated(shakeTree),
  [CMD_FISH.STARTMONKEYGIFT]: seated(startGuessing),
  [CMD_FISH.DOMONKEYGIFT]: seated(guess),
  [CMD_FISH.ENDMONKEYGIFT]: seated(endGuessing),
});
