import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo, type PayOrderItem } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GEM, goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import type { Offer } from '~/common/widget/offerCard';

// The shop's tabs, by their numbers in the catalogue.
export const COINS = 1;
export const GEMS = 2;
export const PROPS = 3;

/** The number of pictures, with growing piles. All larger offers show the last one. */
const PILES = 6;
/** The number of pictures of packs with several kinds of goods. */
const PACKS = 3;

const FIRST_DOUBLED = '首充双倍';
const bonusOf = (count: number) => (count > 0 ? `+${FormatNumToString(count)}` : undefined);

type Look = (item: PayOrderItem, pile: number, pack: number) => Offer;

const looks: Record<number, Look> = {
  [COINS]: ({ gold, goldExtra, price }, pile) => ({
    picture: `hall/shop/gold${pile}`,
    contents: `金币X${FormatNumToString(gold)}`,
    price: `${price}元`,
    mark: PayInfo.firstchargTab.goldAward === 0 ? FIRST_DOUBLED : undefined,
    bonus: bonusOf(goldExtra),
  }),
  [GEMS]: ({ gift, giftExtra, price }, pile) => ({
    picture: `hall/shop/zuanshi${pile}`,
    contents: `钻石X${gift}`,
    price: `${price}元`,
    mark: PayInfo.firstchargTab.diamondAward === 0 ? FIRST_DOUBLED : undefined,
    bonus: bonusOf(giftExtra),
  }),
  [PROPS]: ({ name, price, itemList }, _, pack) => {
    const [goods, ...others] = goodsList(itemList);
    const isSingle = goods && !others.length;
    const icon = isSingle && GoodsInfoDataCache.getGoodsInfoByID(goods.goodsID).goodsIcon;
    return {
      picture: icon ? `hall/goods/${icon}` : `hall/shop/libao${Math.min(PACKS, pack) || ''}`,
      contents: isSingle ? `${name}X${goods.goodsCount}` : name,
      price: String(price),
      priceIcon: `hall/goods/${GOODS_TYPE_GEM}`,
    };
  },
};

/** The current offers of a tab, in the catalogue's order, with their looks. */
export function offersOf(goodsType: number): { item: PayOrderItem; look: Offer }[] {
  const items = PayInfo.orderItemList.filter((item) => item.goodsType === goodsType);
  const packs = items.filter(({ itemList }) => itemList.includes('|'));
  return items.map((item, index) => ({
    item,
    look: looks[goodsType]!(item, Math.min(PILES, index + 1), packs.indexOf(item) + 1),
  }));
}
