import * as goods from '~/common/define/goods';
import { COINS, GEMS, type Player, VOUCHERS } from './players';
import { giveSkin } from './skins';
import { ALL_STEPS, tutorial } from './tutorial';

const HIGHEST_LEVEL = 9;
const HIGHEST_MULTIPLE = 1_000_000;
const SKINS = [2, 3, 4, 5, 6];

const { GOODS_TYPE_STRONG, GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER } = goods;
const { GOODS_TYPE_DANTOU_1, GOODS_TYPE_DANTOU_2, GOODS_TYPE_DANTOU_3, GOODS_TYPE_DANTOU_4 } = goods;
const PLENTY = [
  ...[GOODS_TYPE_STRONG, GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER],
  ...[GOODS_TYPE_DANTOU_1, GOODS_TYPE_DANTOU_2, GOODS_TYPE_DANTOU_3, GOODS_TYPE_DANTOU_4],
  ...goods.WORD_CARDS,
  // Gifts for other players: VIP cards, a rose, a car and a rocket.
  ...[1301, 1302, 1303, 10_000_000, 100_000_000, 1_000_000_000],
];

/** Gives a player the highest level and plenty of everything, and completes his tutorial. */
export function enrich(player: Player) {
  Object.assign(player, { nickName: '云端飞侠', memberOrder: HIGHEST_LEVEL, gunLevel: HIGHEST_MULTIPLE });
  for (const id of PLENTY) player.goods.set(id, 200);
  player.goods.set(COINS, 888_000_000).set(GEMS, 66_000).set(VOUCHERS, 50_000);
  for (const id of SKINS) giveSkin(player, id);
  tutorial(player).steps = ALL_STEPS;
}
