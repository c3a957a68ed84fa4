import { COINS, GEMS, newPlayerDefaults } from '#server/core/players';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';

/** What a real new player starts with. */
export const newcomer = { ...newPlayerDefaults };

// In tests, players start with a high level and goods, and see every festival and offer.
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
