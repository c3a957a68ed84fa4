import { COINS, GEMS, newPlayerDefaults } from '#server/core/players';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';

/** What players begin with who try the game out. */
export const newcomer = { ...newPlayerDefaults };

// Tests play with people who have come a long way, and to whom every festival and offer is open.
Object.assign(newPlayerDefaults, {
  gunLevel: 900,
  seesAll: true,
  goods: [
    [COINS, 2_000_000],
    [GEMS, 1000],
    [GOODS_TYPE_WILD, 20],
    [GOODS_TYPE_LOCK, 20],
    [GOODS_TYPE_SCATTER, 20],
  ],
});
