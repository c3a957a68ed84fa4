import { CMD_FISH } from '~/common/define/CMD_FISH';
import { random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { begin, finish, type Run, redeem } from './runs';
import { type Seat, seated } from './table';
import { bonusOf, MONEY_TREE, MONKEY } from './targets';

/** Each tap shakes the next coins of a list out of the tree, as long as it stands. */
const TREE = { lastTime: 10, clickSys: 2, clickMax: 8, fingerMax: 2 };
const TAPS = TREE.lastTime * (TREE.clickSys + TREE.clickMax);
const trees = new WeakMap<Seat, Run & { goldList: number[] }>();

/** Double or nothing, up to six times; but the base stays. */
const GUESS = { base: 10, rounds: 6 };
const guesses = new WeakMap<Seat, Run & { times: number; rounds: number }>();

function endGuessing(seat: Seat) {
  const guess = guesses.get(seat);
  if (!guesses.delete(seat) || !guess) return;
  const end = { curNum: guess.times, gold: finish(seat, GUESS), chairId: seat.chair };
  push(seat.table.players, CMD_FISH.ENDMONKEYGIFT, 'game.fish.s2c.EndDoublePlane', end);
}

/** The games that a special catch opens. Their requests say nothing: all is drawn here. */
export const prizeGameAnswers = gameAnswers({
  [CMD_FISH.MONEYTREE_INFO]: seated('game.fish.c2s.CashCowStatus', (seat) => {
    const stake = redeem(seat, MONEY_TREE);
    if (!stake) return;
    const { table, chair: chairID } = seat;
    // Twice a fraction is that fraction on average.
    const tap = () => Math.round((stake * bonusOf(MONEY_TREE) * 2 * random()) / TAPS);
    const goldList = Array.from({ length: TAPS }, tap);
    trees.set(seat, begin(seat, TREE, { stake, score: 0, goldList }));
    const tell = (status: number, list: number[]) =>
      push(table.players, CMD_FISH.MONEYTREE_INFO, 'game.fish.s2c.CashCowStatus', {
        chairID,
        status,
        ...TREE,
        goldList: list,
      });
    tell(1, goldList);
    // The last report comes when the time is up.
    seat.after(TREE.lastTime + 1, () => {
      tell(0, []);
      trees.delete(seat);
      const score = finish(seat, TREE);
      push(table.players, CMD_FISH.MONEYTREE_FINISH, 'game.fish.s2c.CashCowFinish', { chairID, score });
    });
  }),

  [CMD_FISH.MONEYTREE_NOTICE]: seated('game.fish.c2s.CashCowClick', (seat, { clickNum, combo }) => {
    const tree = trees.get(seat);
    if (!tree) return;
    // The taps are taken from the client, what they are worth from the list.
    tree.score = tree.goldList.slice(0, Math.max(0, clickNum)).reduce((sum, gold) => sum + gold, 0);
    const taps = { chairID: seat.chair, clickNum, combo, gold: tree.score };
    push(seat.table.others(seat), CMD_FISH.MONEYTREE_NOTICE, 'game.fish.s2c.CashCowClick', taps);
  }),

  [CMD_FISH.STARTMONKEYGIFT]: seated('game.fish.c2s.QueryGunLevel', (seat) => {
    const stake = redeem(seat, MONKEY);
    if (!stake) return;
    const times = GUESS.base;
    guesses.set(seat, begin(seat, GUESS, { stake, score: stake * times, times, rounds: GUESS.rounds }));
    const start = { curNum: times, nextNum: 2 * times };
    push(seat.player, CMD_FISH.STARTMONKEYGIFT, 'game.fish.s2c.StartDoublePlane', start);
  }),

  [CMD_FISH.DOMONKEYGIFT]: seated('game.fish.c2s.QueryGunLevel', (seat) => {
    const guess = guesses.get(seat);
    if (!guess || guess.rounds-- === 0) return;
    const win = random() < 0.5;
    guess.times = win ? 2 * guess.times : GUESS.base;
    guess.score = guess.stake * guess.times;
    const result = { win, curNum: guess.times, nextNum: 2 * guess.times };
    push(seat.player, CMD_FISH.DOMONKEYGIFT, 'game.fish.s2c.DoDoublePlane', result);
    if (!win) endGuessing(seat);
  }),

  [CMD_FISH.ENDMONKEYGIFT]: seated('game.fish.c2s.QueryGunLevel', endGuessing),
});
