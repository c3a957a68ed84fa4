/*
 * Holds what distinguishes the two wheels: their types, the names of their pictures and clips, and
 * the choice of a reward's icon. `LOTTERY_TYPE` is the key to `LOOKS`, from which `pictureOf`
 * builds paths.
 */
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_COIN, GOODS_TYPE_SKIN, type GoodsCount } from '~/common/define/goods';
import type { Received } from '~/common/net/commands';
import { PHOENIX } from '../sevenNights/ActivityManager';

export type Wheel = Received<typeof CMD_HALL.LUCKY_LOTTERY_INFO>['list'][number];
export type Reward = Received<typeof CMD_HALL.LUCKY_LOTTERY_DONE>['rewardList'][number];

export const LOTTERY_TYPE = { SUPER: 1, GLORY: 2 } as const;
export type LotteryType = (typeof LOTTERY_TYPE)[keyof typeof LOTTERY_TYPE];

/** The last slot: a chest with one of two large rewards. */
export const BOX = 12;

/** The pictures of each wheel. */
export const LOOKS = {
  [LOTTERY_TYPE.SUPER]: {
    board: 'item_board1',
    box: 'box1',
    base: 'base1',
    stone: 'stone1',
    light: 'light1',
    card: 'card1',
  },
  [LOTTERY_TYPE.GLORY]: {
    board: 'item_board4',
    box: 'box2',
    base: 'base2',
    stone: 'stone2',
    light: 'light2',
    card: 'card2',
  },
} as const;
/**
 * `light` and `card` are left out because they name animation clips. The board of `GLORY` gives
 * `hall/luckLottery/item_board4`.
 */
export const pictureOf = (type: LotteryType, part: 'board' | 'box' | 'base' | 'stone') =>
  `hall/luckLottery/${LOOKS[type][part]}`;

/** The most coins for each picture; ten times as many on the supreme wheel. */
const PILES: [most: number, icon: string][] = [
  [550_000, 'hall/shop/gold2'],
  [699_999, 'hall/shop/gold4'],
  [Number.POSITIVE_INFINITY, 'hall/shop/gold6'],
];

/**
 * Takes the first pile whose limit is not below the count, so `PILES` must stay in rising order.
 * On the `GLORY` wheel 7000000 coins count as 700000, just above 699999, and show gold6. The
 * infinite last limit catches the rest.
 */
export function getIconPath(type: LotteryType, { goodsID, goodsCount }: GoodsCount): string {
  if (goodsID === GOODS_TYPE_SKIN) return PHOENIX;
  if (goodsID !== GOODS_TYPE_COIN) return `hall/goods/${goodsID}`;
  const count = type === LOTTERY_TYPE.GLORY ? goodsCount / 10 : goodsCount;
  return PILES.find(([most]) => count <= most)![1];
}
