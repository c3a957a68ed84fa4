import { CMD_HALL } from '~/common/define/CMD_HALL';
import { goodsList } from '~/common/define/goods';
import { random } from '~/common/tool/random';
import { answer, hallAnswers, reply } from '../core/answers';
import { count } from '../core/deeds';
import { trade } from '../core/goods';
import { partOf, VOUCHERS } from '../core/players';

/** Each wheel has eleven slots and the box, which comes when the luck is full. */
const BOX = 12;
const FULL = 300;

interface Wheel {
  /** Vouchers for one draw, which also bring as much luck. */
  price: number;
  rewards: string[];
  box: [string, string];
}
const wheelOf = (price: number): Wheel => {
  const coins = price * 5000;
  return {
    price,
    rewards: [
      `1001:${coins}`,
      `1002:${price}`,
      `1201:${price / 5}`,
      `1001:${coins * 2}`,
      `1203:${price / 5}`,
      `1001:${coins / 2}`,
      `1003:${price * 2}`,
      `1202:${price / 2}`,
      `1001:${coins * 5}`,
      `1002:${price * 3}`,
      `1001:${coins * 10}`,
    ],
    box: [`1001:${coins * 20}`, `1003:${price * 10}`],
  };
};
const WHEELS = [wheelOf(10), wheelOf(100)];
/** Slots that are marked, since they are worth most. */
const TOP = [9, 11, BOX];

const luck = partOf('lottery', () => ({ wheels: [0, 0] }));

export const lotteryAnswers = hallAnswers({
  [CMD_HALL.LUCKY_LOTTERY_INFO]: answer('loginServer.activity.c2s.QueryPresentLucky', (player) =>
    reply('loginServer.activity.s2c.BackPresentLucky', {
      present: player.count(VOUCHERS),
      list: WHEELS.map(({ price, rewards, box }, index) => ({
        id: index + 1,
        lucky: luck(player).wheels[index],
        luckyCapacity: FULL * (price / 10),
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
  ),

  [CMD_HALL.LUCKY_LOTTERY_DONE]: answer(
    'loginServer.activity.c2s.DoPresentLucky',
    (player, { luckyType, luckyTimes }) => {
      const { wheels } = luck(player);
      const wheel = WHEELS[luckyType - 1];
      const refuse = (msg: string) =>
        reply('loginServer.activity.s2c.BackDoPresentLucky', {
          code: 1,
          msg,
          present: player.count(VOUCHERS),
          lucky: wheels[luckyType - 1] ?? 0,
        });
      if (!wheel || ![1, 10].includes(luckyTimes)) return refuse('没有这个转盘');
      const cost = { goodsID: VOUCHERS, goodsCount: -wheel.price * luckyTimes };
      if (player.count(VOUCHERS) + cost.goodsCount < 0) return refuse('红包券不足');

      const rewardList = Array.from({ length: luckyTimes }, () => {
        const lucky = wheels[luckyType - 1] + wheel.price;
        const isFull = lucky >= FULL * (wheel.price / 10);
        wheels[luckyType - 1] = isFull ? 0 : lucky;
        const slot = random(0, wheel.rewards.length);
        return isFull
          ? { id: BOX, rewardStr: wheel.box[random(0, 2)] }
          : { id: slot + 1, rewardStr: wheel.rewards[slot] };
      });
      trade(player, [cost, ...rewardList.flatMap(({ rewardStr }) => goodsList(rewardStr))]);
      count(player, 'draws', luckyTimes);
      return reply('loginServer.activity.s2c.BackDoPresentLucky', {
        code: 0,
        msg: '',
        present: player.count(VOUCHERS),
        lucky: wheels[luckyType - 1],
        rewardList,
      });
    },
  ),
});
