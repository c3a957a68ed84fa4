/*
 * Runs a sale in which each pack is paid in two purchases, with a daily draw in between. What a
 * player may do follows from his purchases since the start of the sale and from the time left;
 * only the pool, the day of the last draw and the claim are stored. The list, the claim and the
 * shop's limits are all derived from these.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { between } from '~/common/tool/random';
import { hallAnswers } from '../core/answers';
import { festivalTime, isCelebrated } from '../core/festivals';
import { trade } from '../core/goods';
import { partSince } from '../core/periods';
import { COINS, type Player } from '../core/players';
import { DAY, seconds, startOfDay } from '../core/time';
import { sendMail } from './mail';
import { type Pack, sell, timesBought } from './payments';

/**
 * Until the last two days of the sale the player pays a deposit, and draws coins into a pool once a day. After that he
 * pays the balance, and gets the goods and the pool.
 */
interface SalePack {
  deposit: Pack;
  balance: Pack & { gold: number; gift: number; itemList: string };
}
/**
 * The deposit gives 100,000 coins per unit of its price: the third one costs 10 and gives
 * 1,000,000. The rest of each row describes the balance.
 */
const PACKS: SalePack[] = [
  { first: 1, price: 6, gold: 1_500_000, gift: 60, itemList: '1201:5' },
  { first: 5, price: 30, gold: 8_000_000, gift: 300, itemList: '1203:10' },
  { first: 10, price: 98, gold: 28_000_000, gift: 980, itemList: '1201:30' },
].map(({ first, ...balance }, index) => ({
  deposit: { id: 421 + index, name: '预售定金', price: first, gold: first * 100_000 },
  balance: { id: 431 + index, name: '预售尾款', ...balance },
}));

const startOfSale = () => festivalTime('doubleEleven').startTime;
/**
 * endTime still belongs to the sale, hence the added second. The result is zero or negative once
 * the sale is over.
 */
const leftTime = () => festivalTime('doubleEleven').endTime + 1 - seconds();
const isOpen = (player: Player) => isCelebrated(player, 'doubleEleven');
const isPresale = () => leftTime() > 2 * DAY;
const isPaid = (player: Player, { id }: Pack, since = startOfSale()) => timesBought(player, id, since) > 0;

sell(
  PACKS.map(({ deposit }) => deposit),
  { left: (player, pack) => Number(isOpen(player) && isPresale() && !isPaid(player, pack)) },
);
// Each balance is registered separately because its condition needs the deposit of the same pack.
for (const { deposit, balance } of PACKS) {
  sell([balance], { left: (player) => Number(!isPresale() && isPaid(player, deposit) && !isPaid(player, balance)) });
}

/** For each pack: the coins drawn, the day of the last draw, and whether they were claimed. */
const draws = partSince(
  startOfSale,
  'double eleven',
  () => ({ packs: PACKS.map(() => ({ pool: 0, drawnOn: 0, isClaimed: false })) }),
  (player, { packs, start }) => {
    // The record's own start is passed on, so that the purchases of its sale are checked and not
    // those of the current one. Pools without a paid balance are not owed.
    const owed = packs.filter(({ isClaimed }, index) => !isClaimed && isPaid(player, PACKS[index].balance, start));
    const pool = owed.reduce((sum, pack) => sum + pack.pool, 0);
    if (pool) sendMail(player, '双十一奖池', '您还没有领取的奖池金币已送达，请查收。', `${COINS}:${pool}`);
  },
);

/**
 * buyState rises from 0 to 1 with the deposit and to 2 with the balance. recveState is 1 only
 * while a paid pool above 0 waits to be claimed.
 */
function stateOf(player: Player, { deposit, balance }: SalePack, index: number) {
  const { pool, drawnOn, isClaimed } = draws(player).packs[index];
  const [isShow, isComplete] = [isPaid(player, deposit), isPaid(player, balance)];
  return {
    ...balance,
    // The next payment: the deposit or the balance.
    ...(isPresale() && !isShow && { id: deposit.id, price: deposit.price }),
    extraGold: deposit.gold ?? 0,
    buyState: isComplete ? 2 : Number(isShow),
    goldPool: pool,
    lotteryState: drawnOn === startOfDay(),
    recveState: isClaimed ? 2 : Number(isComplete && pool > 0),
    isShow,
  };
}

export default hallAnswers({
  [CMD_HALL.QUERY_DOUBLE11_GIFT]: (player) => ({
    remainTime: isOpen(player) ? leftTime() : 0,
    payOrderItem: PACKS.map((pack, index) => stateOf(player, pack, index)),
  }),

  [CMD_HALL.DOUBLE11_LOTTERY]: (player, { level }) => {
    const pack = PACKS[level - 1];
    const draw = draws(player).packs[level - 1];
    const refuse = (msg: string) => ({ code: 1, msg, gold: 0 });
    // An unknown level leaves both pack and draw undefined, so this check must come before draw is
    // read.
    if (!pack || !isPresale() || !isPaid(player, pack.deposit)) return refuse('支付定金后才可以抽奖');
    if (draw.drawnOn === startOfDay()) return refuse('今天已经抽过奖了');
    // A drawn 40 for the pack with the price 30 gives 40 * 500 * 30 = 600,000 coins.
    const gold = between(10, 100) * 500 * pack.balance.price;
    Object.assign(draw, { pool: draw.pool + gold, drawnOn: startOfDay() });
    return { code: 0, msg: '', gold };
  },

  [CMD_HALL.DOUBLE11_GETREWORD]: (player, { level }) => {
    const pack = PACKS[level - 1];
    if (!pack || stateOf(player, pack, level - 1).recveState !== 1)
      return { code: 1, msg: '支付尾款后才可以领取奖池', gold: 0 };
    const draw = draws(player).packs[level - 1];
    // The pool keeps its amount after the claim, so this mark alone prevents a second payment,
    // here and by mail.
    draw.isClaimed = true;
    trade(player, [{ goodsID: COINS, goodsCount: draw.pool }]);
    return { code: 0, msg: '', gold: draw.pool };
  },
});
