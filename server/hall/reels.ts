import { CMD_HALL } from '~/common/define/CMD_HALL';
import { between, pick } from '~/common/tool/random';
import { hallAnswers } from '../core/answers';
import { trade } from '../core/goods';
import { partSince } from '../core/periods';
import { COINS, type Player } from '../core/players';
import { startOfDay } from '../core/time';
import { paid } from './payments';

const BASE = 10_000;
const MULTIPLES = [1, 2, 3, 5, 10];
/** The payments of today, in yuan, that unlock each reel. */
const PRICES = [6, 30, 98, 198, 398];
/** How many reels must have stopped for the silver box and for the gold one. */
const BOXES = [3, 5];
/** The largest factor of the last reel, which multiplies the whole win. */
const MOST_FACTOR = 10;
const [CLOSED, READY, OPENED] = [0, 1, 2];

/** Today's reels. After both boxes they start again, with the payments beyond the last price. */
const reels = partSince(startOfDay, 'reels', () => ({
  round: 0,
  stopped: [0, 0, 0, 0, 0],
  /** Drawn with the last reel. */
  factor: 1,
  opened: [] as number[],
  got: 0,
}));

const rechargeOf = (player: Player) =>
  Math.max(0, paid(player, startOfDay()) / 100 - reels(player).round * PRICES[PRICES.length - 1]);

/** Adds up the reels. Equal patterns multiply the sum, and so do five different ones. */
function sumUp(player: Player) {
  const stopped = reels(player).stopped.filter(Boolean);
  const equal = Math.max(0, ...MULTIPLES.map((multiple) => stopped.filter((one) => one === multiple).length));
  const isMixed = stopped.length === 5 && equal === 1;
  const diceMul = isMixed ? 50 : [1, 1, 1, 5, 10, 30][equal];
  const diceTotalMul = stopped.reduce((sum, multiple) => sum + multiple, 0);
  const finalMul = reels(player).factor;
  return { diceTotalMul, diceMul, finalMul, totalGold: BASE * diceTotalMul * diceMul * finalMul };
}

function boxStates(player: Player) {
  const { stopped, opened } = reels(player);
  const turned = stopped.filter(Boolean).length;
  return BOXES.map((needed, index) => (opened.includes(index + 1) ? OPENED : turned >= needed ? READY : CLOSED));
}

export default hallAnswers({
  [CMD_HALL.QUERY_ZHUANZHUANLE_INFO]: (player) => ({
    totalPay: Math.floor(rechargeOf(player)),
    baseGold: BASE,
    ...sumUp(player),
    getGold: reels(player).got,
    boxListState: boxStates(player),
    list: PRICES.map((price, index) => ({
      id: index + 1,
      price,
      reciveMul: reels(player).stopped[index],
      isActive: rechargeOf(player) >= price,
    })),
  }),

  [CMD_HALL.TURN_ZHUANZHUANLE_INDEX]: (player, { id }) => {
    const state = reels(player);
    const { stopped } = state;
    // A reel that is locked or has stopped doesn't change.
    if (stopped[id - 1] === 0 && rechargeOf(player) >= PRICES[id - 1]) {
      stopped[id - 1] = pick(MULTIPLES);
      if (id === stopped.length) state.factor = between(1, MOST_FACTOR);
    }
    return { multi: stopped[id - 1] ?? 0, ...sumUp(player) };
  },

  [CMD_HALL.TAKE_ZHUANZHUANLE_BOX]: (player, { id }) => {
    const state = reels(player);
    if (boxStates(player)[id - 1] !== READY) return { gold: 0 };
    const { totalGold: gold } = sumUp(player);
    state.opened.push(id);
    state.got += gold;
    if (state.opened.length === BOXES.length)
      Object.assign(state, { round: state.round + 1, stopped: PRICES.map(() => 0), factor: 1, opened: [] });
    trade(player, [{ goodsID: COINS, goodsCount: gold }]);
    return { gold };
  },
});
