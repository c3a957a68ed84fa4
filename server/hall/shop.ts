/*
 * Sells coins, diamonds and a cannon upgrade for money, and cards and stones for diamonds. The
 * packs for money are registered with `sell` when the module loads, together with callbacks that
 * work out the goods or the effect of a purchase. The props don't go that way: their handler
 * trades them for diamonds within the request. Whether a purchase is doubled is derived from the
 * purchase counts, and the same test decides the goods and the marks that clients get.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { fortLv } from '~/common/define/fortLv';
import { goodsList } from '~/common/define/goods';
import { hallAnswers } from '../core/answers';
import { trade } from '../core/goods';
import { COINS, GEMS, type Player } from '../core/players';
import { growCannon, growTo } from './cannon';
import { type Pack, sell, timesBought } from './payments';

interface ShopPack extends Pack {
  gold: number;
  goldExtra: number;
  gift: number;
  giftExtra: number;
}

const COIN_PACKS: ShopPack[] = [
  { id: 101, price: 6, gold: 600_000, goldExtra: 60_000 },
  { id: 102, price: 30, gold: 3_000_000, goldExtra: 360_000 },
  { id: 103, price: 68, gold: 6_800_000, goldExtra: 1_020_000 },
  { id: 104, price: 128, gold: 12_800_000, goldExtra: 2_300_000 },
  { id: 105, price: 328, gold: 32_800_000, goldExtra: 7_200_000 },
  { id: 106, price: 648, gold: 64_800_000, goldExtra: 16_200_000 },
].map((pack) => ({ ...pack, name: `${pack.gold / 10_000}万金币`, gift: 0, giftExtra: 0 }));

const GEM_PACKS: ShopPack[] = [
  { id: 111, price: 6, gift: 60, giftExtra: 0 },
  { id: 112, price: 30, gift: 300, giftExtra: 30 },
  { id: 113, price: 68, gift: 680, giftExtra: 100 },
  { id: 114, price: 128, gift: 1280, giftExtra: 230 },
  { id: 115, price: 328, gift: 3280, giftExtra: 720 },
  { id: 116, price: 648, gift: 6480, giftExtra: 1620 },
].map((pack) => ({ ...pack, name: `${pack.gift}钻石`, gold: 0, goldExtra: 0 }));

/** Sold for diamonds. The room offers the first three, by their ids, when a card runs out. */
const PROPS = [
  { id: 10201, price: 50, name: '瞄准卡', itemList: '1202:5' },
  { id: 10202, price: 100, name: '狂暴卡', itemList: '1201:5' },
  { id: 10203, price: 100, name: '散射卡', itemList: '1203:5' },
  { id: 10204, price: 10, name: '强化石', itemList: '1121:1' },
  { id: 10205, price: 220, name: '技能礼包', itemList: '1201:5|1202:5|1203:5' },
];

/** Enough to buy the stones for the highest level at once. */
const MOST_AT_ONCE = 999;

/** Raises the cannon to its next multiple. */
const CANNON: ShopPack = {
  id: 121,
  price: 18,
  name: '火力升级礼包',
  gold: 1_800_000,
  goldExtra: 0,
  gift: 0,
  giftExtra: 0,
  itemList: '1201:3|1202:3|1203:3',
};
/**
 * Takes the first larger entry, so `fortLv` must be in ascending order for this to be the next
 * multiple. From the highest one on, the level stays as it is.
 */
const nextMultiple = ({ gunLevel }: Player) => fortLv.find((multiple) => multiple > gunLevel) ?? gunLevel;

/** A player's first purchase of coins in the shop counts double, and so does his first of diamonds. */
const isFirst = (player: Player, packs: ShopPack[]) => !packs.some(({ id }) => timesBought(player, id));
/**
 * The extra amount is doubled too: pack 101 gives 2 * (600000 + 60000) = 1320000 coins at first
 * and 660000 later. Buying one pack ends the doubling for its whole list, but not for the other
 * list.
 */
const doubled = (player: Player, packs: ShopPack[], count: number) => (isFirst(player, packs) ? 2 * count : count);

sell(COIN_PACKS, {
  // This has to run before the purchase is counted; afterwards `isFirst` would be false and
  // nothing would be doubled.
  goods: (player, { gold, goldExtra }) => [
    { goodsID: COINS, goodsCount: doubled(player, COIN_PACKS, gold + goldExtra) },
  ],
});
sell(GEM_PACKS, {
  goods: (player, { gift, giftExtra }) => [{ goodsID: GEMS, goodsCount: doubled(player, GEM_PACKS, gift + giftExtra) }],
});
sell([CANNON], { bought: (player) => growTo(player, nextMultiple(player)) });

/**
 * These defaults are spread before the pack, so that a pack's own fields win. The cannon's
 * `gunLevel` is written after both for the same reason.
 */
const noLimit = { limitTimes: 0, limitDays: 0, isPepeatable: true, availableTimes: 99, gunLevel: 0 };
const noMoney = { gold: 0, goldExtra: 0, gift: 0, giftExtra: 0 };

const awardMarks = (player: Player) => ({
  goldAward: isFirst(player, COIN_PACKS) ? 0 : 1,
  diamondAward: isFirst(player, GEM_PACKS) ? 0 : 1,
});

export default hallAnswers({
  [CMD_HALL.QUERY_PAY_ORDER_ITEMS]: (player) => ({
    ...awardMarks(player),
    list: [
      ...COIN_PACKS.map((pack) => ({ ...noLimit, ...pack, goodsType: 1 })),
      ...GEM_PACKS.map((pack) => ({ ...noLimit, ...pack, goodsType: 2 })),
      ...PROPS.map((pack) => ({ ...noLimit, ...noMoney, ...pack, goodsType: 3 })),
    ],
  }),

  [CMD_HALL.QUERY_PAY_FIRE_ORDER_ITEMS]: (player) => ({
    ...awardMarks(player),
    // With the type of the coin packs, clients would take its coins for a doubled first purchase.
    list: [{ ...noLimit, ...CANNON, goodsType: 3, gunLevel: nextMultiple(player) }],
  }),

  [CMD_HALL.BUY_GIFT_TO_ITEMS]: (player, { itemId, num }) => {
    const pack = PROPS.find(({ id }) => id === itemId);
    // The lower bound matters for the price below: a negative `num` would turn it into a gain of
    // diamonds.
    if (!pack || num < 1 || num > MOST_AT_ONCE) return { code: 1, msg: '没有这件商品' };
    const goods = goodsList(pack.itemList).map((item) => ({ ...item, goodsCount: item.goodsCount * num }));
    // Price and goods form a single trade, and its failure is answered as a lack of diamonds.
    // Three of prop 10202 cost 300 diamonds and give 3 * 5 = 15 cards.
    if (!trade(player, [{ goodsID: GEMS, goodsCount: -pack.price * num }, ...goods]))
      return { code: 2, msg: '您的钻石数量不足,请先购买!' };
    if (player.game) growCannon(player);
    // The answer holds the goods of a single pack with the number beside them, not the multiplied
    // goods that were traded.
    return { code: 0, items: pack.itemList, num };
  },
});
