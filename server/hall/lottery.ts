/*
 * Runs two lottery wheels that are paid with vouchers. Each draw either picks a random slot and
 * adds luck or, when the luck is full, opens the box and sets the luck back to 0. The luck is kept
 * per player and per wheel. A request is checked in full before the first draw, because drawing
 * changes the luck; price and rewards are then settled together in `grant`.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import {
  GOODS_TYPE_AUTO,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_SKIN,
  GOODS_TYPE_STRONG,
  GOODS_TYPE_WILD,
  type GoodsCount,
  goodsList,
} from '~/common/define/goods';
import { between, pick } from '~/common/tool/random';
import { hallAnswers } from '../core/answers';
import { trade } from '../core/goods';
import { COINS, GEMS, type Player, partOf, VOUCHERS } from '../core/players';
import { count } from '../core/statistics';
import { DAY } from '../core/time';
import { addTime } from '../core/timed';
import { givePhoenix } from './skinPacks';

/** Each wheel has eleven slots and a box. When the luck is full, the next draw opens the box. */
const BOX = 12;
/**
 * With 10 for each draw, 30 draws fill an empty wheel, and the 31st opens the box.
 */
const FULL = 300;
/** How much luck a draw adds. */
const LUCK = 10;

interface Wheel {
  /** Vouchers for one draw. */
  price: number;
  /**
   * The position plus 1 is the slot's id for the client, so reordering these also changes which
   * slots `TOP` highlights.
   */
  rewards: string[];
  /**
   * Opening the box gives one of these two, chosen at random.
   */
  box: [string, string];
}
/** The supreme wheel costs and gives ten times as much. */
const WHEELS = [1, 10].map((times): Wheel => {
  const reward = (goodsID: number, count: number) => `${goodsID}:${count * times}`;
  return {
    price: 100 * times,
    rewards: [
      reward(COINS, 550_000),
      reward(GOODS_TYPE_WILD, 5),
      reward(VOUCHERS, 300),
      reward(COINS, 600_000),
      reward(GOODS_TYPE_STRONG, 3),
      reward(GEMS, 500),
      reward(COINS, 1_000_000),
      reward(GOODS_TYPE_SCATTER, 5),
      reward(GOODS_TYPE_AUTO, 2),
      reward(GOODS_TYPE_SKIN, 3),
      reward(GOODS_TYPE_LOCK, 5),
    ],
    box: [reward(COINS, 5_000_000), reward(VOUCHERS, 1000)],
  };
});
/** The most valuable slots, which are highlighted. */
const TOP = [3, 7, 10, BOX];

/** Gives the goods of a slot. For the phoenix and for auto-fire, the count is a number of days. */
function grant(player: Player, goods: GoodsCount[]) {
  // Timed goods are handed out here and left out of the trade below, so that they are not given
  // twice.
  for (const { goodsID, goodsCount } of goods) {
    if (goodsID === GOODS_TYPE_SKIN) givePhoenix(player, goodsCount * DAY);
    if (goodsID === GOODS_TYPE_AUTO) addTime(player, goodsID, goodsCount * DAY);
  }
  // The list also holds the negative price of the draws, so this trade takes the vouchers as well.
  trade(
    player,
    goods.filter(({ goodsID }) => goodsID !== GOODS_TYPE_SKIN && goodsID !== GOODS_TYPE_AUTO),
  );
}

/**
 * One value for each wheel, in the order of `WHEELS`.
 */
export const luck = partOf('lottery', () => ({ wheels: [0, 0] }));

export default hallAnswers({
  [CMD_HALL.LUCKY_LOTTERY_INFO]: (player) => ({
    present: player.count(VOUCHERS),
    list: WHEELS.map(({ price, rewards, box }, index) => ({
      id: index + 1,
      lucky: luck(player).wheels[index],
      luckyCapacity: FULL,
      needPresent: price,
      needPresent10: price * 10,
      rewardList: [...rewards, box[0]].map((rewardStr, slot) => ({
        id: slot + 1,
        isSpecial: Number(TOP.includes(slot + 1)),
        rewardStr,
        rewardStr2: slot + 1 === BOX ? box[1] : '',
      })),
    })),
  }),

  [CMD_HALL.LUCKY_LOTTERY_DONE]: (player, { luckyType, luckyTimes }) => {
    const { wheels } = luck(player);
    const wheel = WHEELS[luckyType - 1];
    // Also answers for a wheel that does not exist, whose luck is then given as 0.
    const refuse = (msg: string) => ({
      code: 1,
      msg,
      present: player.count(VOUCHERS),
      lucky: wheels[luckyType - 1] ?? 0,
    });
    if (!wheel || ![1, 10].includes(luckyTimes)) return refuse('没有这个转盘');
    // Ten draws have no discount: on the supreme wheel they cost 1000 * 10 = 10,000 vouchers.
    const cost = { goodsID: VOUCHERS, goodsCount: -wheel.price * luckyTimes };
    // Vouchers that the draws might win do not count towards the price.
    if (player.count(VOUCHERS) + cost.goodsCount < 0) return refuse('红包券不足');

    // Draws run one after another, so the box can open in the middle of ten. From a luck of 280,
    // two draws fill it to 300, the third opens the box, and the other seven bring it to 70.
    const rewardList = Array.from({ length: luckyTimes }, () => {
      // Must be read before the next line changes the luck.
      const isFull = wheels[luckyType - 1] >= FULL;
      wheels[luckyType - 1] = isFull ? 0 : wheels[luckyType - 1] + LUCK;
      const slot = between(0, wheel.rewards.length - 1);
      return isFull ? { id: BOX, rewardStr: pick(wheel.box) } : { id: slot + 1, rewardStr: wheel.rewards[slot] };
    });
    grant(player, [cost, ...rewardList.flatMap(({ rewardStr }) => goodsList(rewardStr))]);
    count(player, 'draws', luckyTimes);
    return {
      code: 0,
      msg: '',
      present: player.count(VOUCHERS),
      lucky: wheels[luckyType - 1],
      rewardList,
    };
  },
});
