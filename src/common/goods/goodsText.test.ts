/*
 * Feeds whole grants to `grantedGoods` and compares the goods that each choice of `shown` leaves,
 * with the currencies as goods of their own.
 */
import { expect, test } from 'vitest';
import { grantedGoods } from './goodsText';

const grant = (goods: Record<number, number>, gold = 0, gift = 0, present = 0) => ({
  goodsInfoList: Object.entries(goods).map(([goodsID, goodsCount]) => ({ goodsID: Number(goodsID), goodsCount })),
  gold,
  gift,
  present,
});

// With "no stone", a stone (1121) empties the whole list, coins included; one with count 0 is
// dropped before that check.
test.each([
  ['cards', grant({ 1121: 3, 1201: 2, 1202: 0 }, 100), ['1201:2', '1001:100']],
  ['all', grant({ 1121: 3, 1201: 2 }, 7, 3, 12), ['1121:3', '1201:2', '1001:7', '1002:3', '1003:12']],
  ['no stone', grant({ 1121: 3 }, 100), []],
  ['no stone', grant({ 1121: 0, 1110: 1 }), ['1110:1']],
  ['all', grant({ 1201: -2 }, -100), []],
] as const)('a grant is shown with "%s"', (shown, goods, expected) => {
  const list = grantedGoods(goods, shown).map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`);
  expect(list).toEqual(expected);
});
