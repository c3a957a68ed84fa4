import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_AUTO } from '~/common/define/goods';
import { hallAnswers } from '../core/answers';
import type { Player } from '../core/players';
import { counted } from '../core/statistics';
import { DAY, seconds, startOfDay, startOfWeek } from '../core/time';
import { addTime } from '../core/timed';
import { lastBought, type Pack, paid, sell, timesBought } from './payments';

/** The fields that the catalogues need of each pack. */
type Offer = Pack & { gold: number; gift: number };
type Discount = Offer & { oldPrice: number };
type WithVouchers = Offer & { presentMin: number; presentMax: number };

/** Sells packs that a player can buy `times` times since a time. Returns a function that lists what he has left. */
function sellOnce<P extends Pack>(packs: P[], since = () => 0, times = 1) {
  // Players in files of earlier versions may have bought the speed-up several times.
  const left = (player: Player, { id }: Pack) => Math.max(0, times - timesBought(player, id, since()));
  sell(packs, { left });
  return (player: Player) => packs.map((pack) => ({ ...pack, availableTimes: left(player, pack) }));
}

/** Adds the vouchers that the player gets: the middle between the pack's bounds. */
const withVouchers = (pack: WithVouchers): WithVouchers => ({
  ...pack,
  present: Math.round((pack.presentMin + pack.presentMax) / 2),
});

const FEW_SHOTS = 100;
/**
 * Whether a player is offered the packs for a first payment: he has never paid, has claimed the day's free coins, and
 * can fire few more shots.
 */
const needsFirstPack = (player: Player) =>
  player.seesAll ||
  (paid(player) === 0 && counted(player, 'signIns').today > 0 && player.coins < FEW_SHOTS * player.gunLevel);
const orNone = <P extends Pack>(packs: P[], isOffered: boolean) =>
  isOffered ? packs : packs.map((pack) => ({ ...pack, availableTimes: 0 }));

const FIRST_CHARGE: WithVouchers[] = [
  { id: 131, name: '首充小礼包', price: 6, gold: 1_000_000, gift: 60, presentMin: 10, presentMax: 88 },
  { id: 132, name: '首充大礼包', price: 30, gold: 5_000_000, gift: 300, presentMin: 50, presentMax: 388 },
  { id: 133, name: '首充豪华礼包', price: 98, gold: 16_000_000, gift: 980, presentMin: 100, presentMax: 888 },
].map(withVouchers);
const firstCharge = sellOnce(FIRST_CHARGE);

const WELCOME: WithVouchers & Discount = {
  ...withVouchers({ id: 141, name: '新手礼包', price: 6, gold: 1_200_000, gift: 20, presentMin: 1, presentMax: 5 }),
  oldPrice: 30,
  itemList: '1201:5|1202:5',
};
const welcome = sellOnce([WELCOME]);

const LIMITED: Discount[] = [
  { id: 151, name: '限时礼包', price: 12, oldPrice: 68, gold: 2_400_000, gift: 120, itemList: '1201:10|1202:5|1203:5' },
];
const limited = sellOnce(LIMITED, startOfDay);

const DAILY: Discount[] = [
  { id: 161, name: '每日特惠一', price: 1, oldPrice: 6, gold: 200_000, gift: 10, itemList: '1202:2' },
  { id: 162, name: '每日特惠二', price: 3, oldPrice: 18, gold: 600_000, gift: 30, itemList: '1201:2' },
  { id: 163, name: '每日特惠三', price: 6, oldPrice: 30, gold: 1_200_000, gift: 60, itemList: '1203:3' },
];
const daily = sellOnce(DAILY, startOfDay);

const WEEKLY: Discount[] = [
  {
    id: 171,
    name: '每周特惠一',
    price: 18,
    oldPrice: 98,
    gold: 4_000_000,
    gift: 180,
    itemList: '1201:10|1202:10|1203:10',
  },
  {
    id: 172,
    name: '每周特惠二',
    price: 68,
    oldPrice: 328,
    gold: 15_000_000,
    gift: 680,
    itemList: '1201:20|1202:20|1203:20',
  },
  {
    id: 173,
    name: '每周特惠三',
    price: 128,
    oldPrice: 648,
    gold: 30_000_000,
    gift: 1280,
    itemList: '1201:30|1202:30|1203:30',
  },
];
const weekly = sellOnce(WEEKLY, startOfWeek);

/** Adds exchanges to a voucher offer that is used up. */
export const BOOSTER = {
  id: 181,
  name: '兑换加油包',
  price: 12,
  gold: 1_500_000,
  gift: 60,
  addNum: 2,
  itemList: '1201:2|1202:2',
};
const booster = sellOnce([BOOSTER], startOfDay);

const AUTO_FIRE = { id: 185, name: '自动开炮7天', price: 6, time: 7 };
const canBuyAutoFire = (player: Player) => lastBought(player, AUTO_FIRE.id) + AUTO_FIRE.time * DAY <= seconds();
sell([AUTO_FIRE], {
  left: (player) => Number(canBuyAutoFire(player)),
  bought: (player) => addTime(player, GOODS_TYPE_AUTO, AUTO_FIRE.time * DAY),
});

const WILD: Offer = { id: 191, name: '狂暴礼包', price: 6, gold: 600_000, gift: 30, itemList: '1201:10|1202:5' };
const SCATTER: Offer = { id: 192, name: '散射礼包', price: 6, gold: 600_000, gift: 30, itemList: '1203:10|1202:5' };
sell([WILD, SCATTER]);

/** Shots for the first red envelope of a day. Each further one takes twice as many. */
const FIRST_ENVELOPE = 50;
const MOST_DOUBLINGS = 5;
/** The shots that an envelope takes without the speed-up. They decide what it contains. */
export const fullPrice = (player: Player) =>
  FIRST_ENVELOPE * 2 ** Math.min(counted(player, 'envelopes').today, MOST_DOUBLINGS);

/** Halves the shots for red envelopes, for good. */
export const SPEED_UP = {
  id: 195,
  name: '红包加速',
  price: 6,
  gold: 800_000,
  gift: 20,
  num: 1,
  vip: 1,
  itemList: '1202:3',
};
const speedUp = sellOnce([SPEED_UP]);
export const envelopeShots = (player: Player) => fullPrice(player) / (timesBought(player, SPEED_UP.id) ? 2 : 1);
/** The speed-up is offered after this many shots, about ten minutes of play. */
const PRACTISED = 3000;
const needsSpeedUp = (player: Player) =>
  player.seesAll || (player.memberOrder < SPEED_UP.vip && counted(player, 'shots').ever >= PRACTISED);

/** Four series of packs, one pack a day. A player who misses a day starts from the first. */
const SERIES = [6, 30, 68, 128].map((price, group) => ({
  priceID: group + 1,
  price,
  steps: [1, 2, 3].map((step) => ({
    id: 300 + 10 * group + step,
    name: `连充第${step}天`,
    price,
    gold: price * 120_000 * step,
    gift: price * 2 * step,
    itemList: `1201:${2 * step}|1202:${2 * step}|1203:${2 * step}`,
  })),
}));
type Step = (typeof SERIES)[number]['steps'][number];

/** A pack can be bought on the day after the one before it. */
function stepsOf(player: Player, steps: Step[]) {
  const boughtSince = (time: number) => steps.findIndex(({ id }) => timesBought(player, id, time) > 0);
  const [today, lately] = [boughtSince(startOfDay()), boughtSince(startOfDay(-1))];
  const next = today < 0 ? (lately + 1) % steps.length : today + 1;
  return steps.map((step, index) => ({
    ...step,
    levelID: index + 1,
    isBuy: index < next,
    canBuy: index === next && today < 0,
  }));
}
for (const { steps } of SERIES) {
  sell(steps, {
    left: (player, pack) => Number(stepsOf(player, steps).some(({ id, canBuy }) => id === pack.id && canBuy)),
  });
}

/** The packs of a festival. Each can be bought a few times a day. */
const ELEVEN_TIMES = 3;
const ELEVEN = [
  { id: 341, name: '欢享礼包', price: 1, gold: 250_000, gift: 10, itemList: '1202:2', desc: '八折' },
  { id: 342, name: '畅享礼包', price: 6, gold: 1_500_000, gift: 60, itemList: '1201:3', desc: '七折' },
  { id: 343, name: '尊享礼包', price: 30, gold: 8_000_000, gift: 300, itemList: '1203:8', desc: '五折' },
  { id: 344, name: '至尊礼包', price: 68, gold: 20_000_000, gift: 680, itemList: '1201:20|1203:20', desc: '三折' },
];
const eleven = sellOnce(ELEVEN, startOfDay, ELEVEN_TIMES);

export default hallAnswers({
  [CMD_HALL.PAY_FIRST_CHARGE]: (player) => ({ list: orNone(firstCharge(player), needsFirstPack(player)) }),
  [CMD_HALL.NEW_PLAYER_GIFT]: (player) => orNone(welcome(player), needsFirstPack(player))[0],
  [CMD_HALL.PAY_LIMIT_GIFT]: (player) => ({ list: limited(player) }),
  [CMD_HALL.DAY_PREFERENCE_PAY]: (player) => ({ list: daily(player) }),
  [CMD_HALL.QUERY_WEEK_DISCOUNT]: (player) => ({
    // A sale for VIPs.
    list: orNone(weekly(player), player.seesAll || player.memberOrder > 0),
  }),
  [CMD_HALL.EXCHAGNEJIAYOUBAO]: (player) => ({
    list: booster(player).map((pack) => ({ ...pack, presnet: 0, canBuy: pack.availableTimes > 0 })),
  }),
  [CMD_HALL.AUTO_FIRE_CARD]: (player) => ({ ...AUTO_FIRE, bBuy: canBuyAutoFire(player) }),
  [CMD_HALL.QUERY_DAOJU_LIBAO_WILD]: () => WILD,
  [CMD_HALL.QUERY_DAOJU_LIBAO_SCATTER]: () => SCATTER,
  [CMD_HALL.HONGBAOJIASU]: (player) => ({
    canUpdate: orNone(speedUp(player), needsSpeedUp(player))[0].availableTimes,
    item: { ...SPEED_UP, reducenum: fullPrice(player) / 2 },
  }),
  [CMD_HALL.QUERY_CHARGE_ORDER_STATE]: () => ({ isOpen: true }),
  [CMD_HALL.QUERY_CHARGE_ORDER_INFO]: (player) => ({
    startTime: startOfWeek(),
    endTime: startOfWeek(1) - 1,
    priceList: SERIES.map(({ steps, ...group }) => ({ ...group, orderList: stepsOf(player, steps) })),
  }),
  [CMD_HALL.ELEVEN_GIFT_INFO]: (player) => ({
    isOpen: true,
    startTime: startOfWeek(),
    endTime: startOfWeek(1) - 1,
    payitem: eleven(player).map((pack) => ({
      ...pack,
      buyCount: ELEVEN_TIMES,
      alreadybuyCount: ELEVEN_TIMES - pack.availableTimes,
    })),
  }),
});
