import { opens } from '~/common/ui/opens';
import { openPrefab, showTips } from '~/common/ui/screens';
import { isReviewed } from '~/config/settings';

// The screens that the hall's buttons open.

/** While a store reviews the app, everything about money is closed. */
const unlessReviewed = (open: () => void) => () => (isReviewed() ? showTips('敬请期待') : open());

export const openExchange = unlessReviewed(opens('exchangeLayerNew'));

/** Opens the shop with its tab for coins or for diamonds. */
export const openShop = (shopType: 1 | 2) =>
  unlessReviewed(() => {
    openPrefab('shopLayer', null, {
      before: (shop) => {
        shop.shopType = shopType;
      },
    });
  });

export function openUserCentre() {
  if (!isReviewed()) opens('packageLayer')();
}
