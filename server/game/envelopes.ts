import { CMD_FISH } from '~/common/define/CMD_FISH';
import { pick, random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { count } from '../core/deeds';
import { give, type Player, partOf, VOUCHERS } from '../core/players';
import { startOfDay } from '../core/time';
import { SPEED_UP } from '../hall/packs';
import { timesBought } from '../hall/payments';
import { seated } from './table';
import { PAYOUT } from './targets';

/** Shots that an envelope takes; fewer for whoever has bought today's speed-up. */
export const envelopeShots = (player: Player) =>
  50 - (timesBought(player, SPEED_UP.id, startOfDay()) && SPEED_UP.reducenum);
/** What may be in the four that are on offer. */
const AMOUNTS = [10, 20, 30, 50, 80, 100];
const FIRST = 30;
const MAX_DOUBLINGS = 8;
/** The pot grows with every envelope. From the fifth doubling on each one pays a share of it, and the last one all. */
const POT_START = 5000;
const POT_SHARES: Record<number, number> = { 5: 0.02, 6: 0.05, 7: 0.1, [MAX_DOUBLINGS]: 1 };

export const envelope = partOf('envelope', () => ({
  shots: 0,
  opened: 0,
  /** The last envelope, as the doubling game has left it. */
  stake: 0,
  doublings: 0,
}));

const pot = { amount: POT_START, luckPlayerName: '夜航者', luckPlayerNum: 2560, faceID: 3 };

/** The shots that count toward the player's next red envelope. */
export function tellEnvelope(player: Player) {
  push(player, CMD_FISH.HONGBAO_INFO, 'game.fish.s2c.HongbaoInfo', { bulletNum: envelope(player).shots });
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
  [CMD_FISH.OPEN_HONGBAO]: seated('game.fish.c2s.DoHongbaoInfo', ({ player }) => {
    const own = envelope(player);
    if (own.shots < envelopeShots(player)) {
      const refusal = { code: 1, msg: '未完成任务', bulletNum: own.shots };
      push(player, CMD_FISH.OPEN_HONGBAO, 'game.fish.s2c.BackDoHongbaoInfo', refusal);
      return;
    }
    const nums = Array.from({ length: 4 }, () => pick(AMOUNTS));
    // The first one is good for the first exchange.
    if (!own.opened) nums[0] = FIRST;
    const num = nums[0]!;
    give(player, VOUCHERS, num);
    count(player, 'envelopes');
    count(player, 'vouchers', num);
    pot.amount += 1;
    Object.assign(own, { shots: 0, opened: own.opened + 1, stake: num, doublings: 0 });
    const answer = { code: 0, bulletNum: 0, num, redNum: own.opened, nums };
    push(player, CMD_FISH.OPEN_HONGBAO, 'game.fish.s2c.BackDoHongbaoInfo', answer);
  }),

  [CMD_FISH.HONGBAO_DOUBLE_INIT]: seated('game.fish.c2s.BackDoubleHongBao', ({ player }) => {
    const { amount: curPot, ...lucky } = pot;
    const curNum = envelope(player).stake;
    push(player, CMD_FISH.HONGBAO_DOUBLE_INIT, 'game.fish.s2c.BackDoubleHongBao', { curNum, curPot, ...lucky });
  }),

  [CMD_FISH.HONGBAO_DOUBLE_SELECT]: seated('game.fish.c2s.DoDoubleHongBao', ({ player }) => {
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
    const result = { win, curNum: own.stake, diamond: own.doublings, rewardPot, addNum };
    push(player, CMD_FISH.HONGBAO_DOUBLE_SELECT, 'game.fish.s2c.DoDoubleHongBao', result);
  }),
});
