import { CMD_FISH } from '~/common/define/CMD_FISH';
import { random, shuffled } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { give, type Player, partOf, VOUCHERS } from '../core/players';
import { count, counted } from '../core/statistics';
import { envelopeShots, fullPrice } from '../hall/packs';
import { pushCannonState } from './cannon';
import { seated } from './table';
import { PAYOUT } from './targets';

/** What the four envelopes on offer may contain, in vouchers for each shot that they take without the speed-up. */
const AMOUNTS = [0.3, 0.4, 0.5, 0.6, 0.8, 1];
/** Higher rooms put so many times as much into an envelope, by their smallest stake. */
const RICHER: Record<number, number> = { 1000: 1.2, 10000: 1.5 };
const FIRST = 30;
const MAX_DOUBLINGS = 8;
/** The pot grows with each envelope, and by a share of what players lose. With it the game pays back about 90 %. */
const POT_START = 5000;
const LOST_SHARE = 0.05;
/** Wins pay a share of the pot from the fifth doubling on, and the last pays all. */
const POT_SHARES: Record<number, number> = { 5: 0.02, 6: 0.05, 7: 0.1, [MAX_DOUBLINGS]: 1 };
/** Players who began with so few vouchers get nothing from the pot. */
const FEW_VOUCHERS = 200;

export const envelope = partOf('envelope', () => ({
  shots: 0,
  /** The vouchers at stake in the doubling game, after the last envelope. */
  stake: 0,
  doublings: 0,
}));

const pot = { amount: POT_START, luckPlayerName: '夜航者', luckPlayerNum: 2560, faceID: 3 };

/** Sends how many shots count toward the player's next red envelope. */
export function pushEnvelopeShots(player: Player) {
  push(player, CMD_FISH.HONGBAO_INFO, { bulletNum: envelope(player).shots });
}

export function countShot(player: Player) {
  envelope(player).shots++;
  pushEnvelopeShots(player);
}

/**
 * Red envelopes and the game that doubles them. The client adds the vouchers that it wins by itself, so they are not
 * sent as goods.
 */
export const envelopeAnswers = gameAnswers({
  [CMD_FISH.OPEN_HONGBAO]: seated(({ player, table }) => {
    const own = envelope(player);
    const price = envelopeShots(player);
    if (own.shots < price) {
      const refusal = { code: 1, msg: '未完成任务', bulletNum: own.shots };
      push(player, CMD_FISH.OPEN_HONGBAO, refusal);
      return;
    }
    const amounts = shuffled(AMOUNTS).map((amount) =>
      Math.round(fullPrice(player) * amount * (RICHER[table.room.minMultiple] ?? 1)),
    );
    // A player's first envelope pays for his first exchange.
    if (!counted(player, 'envelopes').ever) amounts.unshift(FIRST);
    // He wins the first one, and sees four different ones.
    const nums = [...new Set(amounts)].slice(0, 4);
    const num = nums[0]!;
    give(player, VOUCHERS, num);
    count(player, 'envelopes');
    count(player, 'vouchers', num);
    pot.amount += 1;
    // Shots beyond the price count toward the next envelope.
    Object.assign(own, { shots: own.shots - price, stake: num, doublings: 0 });
    pushCannonState(player);
    push(player, CMD_FISH.OPEN_HONGBAO, {
      code: 0,
      bulletNum: own.shots,
      num,
      redNum: counted(player, 'envelopes').ever,
      nums,
    });
  }),

  [CMD_FISH.HONGBAO_DOUBLE_INIT]: seated(({ player }) => {
    const { amount: curPot, ...lucky } = pot;
    const curNum = envelope(player).stake;
    push(player, CMD_FISH.HONGBAO_DOUBLE_INIT, { curNum, curPot, ...lucky });
  }),

  [CMD_FISH.HONGBAO_DOUBLE_SELECT]: seated(({ player }) => {
    const own = envelope(player);
    // The client never sends these: only VIPs may double, and a lost or finished game is over.
    if (!player.memberOrder || !own.stake || own.doublings === MAX_DOUBLINGS) return;
    // Vouchers that were spent meanwhile can't be lost.
    const stake = Math.min(own.stake, player.count(VOUCHERS));
    const isEntitled = stake / 2 ** own.doublings > FEW_VOUCHERS;
    const win = random() < PAYOUT / 2;
    own.doublings += Number(win);
    own.stake = win ? stake * 2 : 0;
    if (!win) pot.amount += Math.ceil(stake * LOST_SHARE);
    const rewardPot = win && isEntitled ? Math.floor(pot.amount * (POT_SHARES[own.doublings] ?? 0)) : 0;
    if (rewardPot) {
      const { nickName: luckPlayerName, faceID } = player;
      const amount = pot.amount - rewardPot || POT_START;
      Object.assign(pot, { amount, luckPlayerName, luckPlayerNum: rewardPot, faceID });
    }
    const addNum = (win ? stake : -stake) + rewardPot;
    give(player, VOUCHERS, addNum);
    push(player, CMD_FISH.HONGBAO_DOUBLE_SELECT, { win, curNum: own.stake, diamond: own.doublings, rewardPot, addNum });
  }),
});
