import { CMD_FISH } from '~/common/define/CMD_FISH';
import { pick, random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { count, done } from '../core/deeds';
import { give, type Player, partOf, VOUCHERS } from '../core/players';
import { envelopeShots } from '../hall/packs';
import { tellCannon } from './cannon';
import { seated } from './table';
import { PAYOUT } from './targets';

/** What may be in the four that are on offer, for each shot that they took. */
const AMOUNTS = [0.3, 0.4, 0.5, 0.6, 0.8, 1];
const FIRST = 30;
const MAX_DOUBLINGS = 8;
/** The pot grows with every envelope. From the fifth doubling on each one pays a share of it, and the last one all. */
const POT_START = 5000;
const POT_SHARES: Record<number, number> = { 5: 0.02, 6: 0.05, 7: 0.1, [MAX_DOUBLINGS]: 1 };

export const envelope = partOf('envelope', () => ({
  shots: 0,
  /** The last envelope, as the doubling game has left it. */
  stake: 0,
  doublings: 0,
}));

const pot = { amount: POT_START, luckPlayerName: '夜航者', luckPlayerNum: 2560, faceID: 3 };

/** The shots that count toward the player's next red envelope. */
export function tellEnvelope(player: Player) {
  push(player, CMD_FISH.HONGBAO_INFO, { bulletNum: envelope(player).shots });
}

export function countShot(player: Player) {
  envelope(player).shots++;
  tellEnvelope(player);
}

/**
 * Red envelopes and the game that doubles them. The client adds what it wins to its vouchers by itself, so nothing of
 * it is pushed as goods.
 */
export const envelopeAnswers = gameAnswers({
  [CMD_FISH.OPEN_HONGBAO]: seated(({ player }) => {
    const own = envelope(player);
    const price = envelopeShots(player);
    if (own.shots < price) {
      const refusal = { code: 1, msg: '未完成任务', bulletNum: own.shots };
      push(player, CMD_FISH.OPEN_HONGBAO, refusal);
      return;
    }
    const nums = Array.from({ length: 4 }, () => Math.round(price * pick(AMOUNTS)));
    // The first one is good for the first exchange.
    if (!done(player, 'envelopes').ever) nums[0] = FIRST;
    const num = nums[0]!;
    give(player, VOUCHERS, num);
    count(player, 'envelopes');
    count(player, 'vouchers', num);
    pot.amount += 1;
    // Whoever let it wait has shots for the next one.
    Object.assign(own, { shots: own.shots - price, stake: num, doublings: 0 });
    tellCannon(player);
    push(player, CMD_FISH.OPEN_HONGBAO, {
      code: 0,
      bulletNum: own.shots,
      num,
      redNum: done(player, 'envelopes').ever,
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
    // The client asks for none of this: only VIPs double, and a lost or finished game is over.
    if (!player.memberOrder || !own.stake || own.doublings === MAX_DOUBLINGS) return;
    // What was spent elsewhere meanwhile can't be lost.
    const stake = Math.min(own.stake, player.count(VOUCHERS));
    const win = random() < PAYOUT / 2;
    own.doublings += Number(win);
    own.stake = win ? stake * 2 : 0;
    const rewardPot = win ? Math.floor(pot.amount * (POT_SHARES[own.doublings] ?? 0)) : 0;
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
