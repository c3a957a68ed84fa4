import type { Fields, Model } from '~/engine/observable';
import { currencies, GOODS_TYPE_SKIN, goodsList } from '../../define/goods';
import type { RewardGoodsEntry } from '../../ui/screens';

/** An offer for money. Fields that its catalogue doesn't have are missing. */
export interface OrderItem {
  id: number;
  name?: string;
  /** In yuan. */
  price?: number;
  /** The shop's tab: 1 coins, 2 diamonds, 3 props. */
  goodsType?: number;
  gold?: number;
  goldExtra?: number;
  gift?: number;
  giftExtra?: number;
  /** The goods that the reward popup shows, if they differ from the fields above. */
  rewards?: RewardGoodsEntry[];
}

/** How to read the offers from a model's fields. */
type Catalogues<T> = { [F in keyof Fields<T>]?: (value: NonNullable<Fields<T>[F]>) => OrderItem | OrderItem[] };

const sellers = new Map<Model, Record<string, (value: unknown) => OrderItem | OrderItem[]>>();

/**
 * Registers the offers in a model's fields, so that a payment can be matched with its goods. Called in the model's
 * `init`: `sells(PayInfo, { dayDiscount: ({ list }) => list })`.
 */
export function sells<T extends Model>(model: T, catalogues: Catalogues<T>) {
  sellers.set(model, catalogues as Record<string, (value: unknown) => OrderItem | OrderItem[]>);
}

/** Finds the offer of a payment in all catalogues; the one registered first counts. */
export function offerOf(payID: number | string): OrderItem | null {
  for (const [model, catalogues] of sellers)
    for (const [field, read] of Object.entries(catalogues)) {
      const value = (model as Record<string, unknown>)[field];
      const offer = value ? [read(value)].flat().find(({ id }) => id === Number(payID)) : undefined;
      if (offer) return offer;
    }
  return null;
}

/** The pack of a VIP level or activity, with the field names of catalogues. */
export const packOf = ({
  payID,
  payPrice,
  payName,
}: {
  payID: number;
  payPrice: number;
  payName?: string;
}): OrderItem => ({
  id: payID,
  price: payPrice || undefined,
  name: payName,
});

interface SkinPack {
  payID: number;
  payPrice: number;
  payName?: string;
  payRewardStr: string;
  payGold: number;
  payGift: number;
}

/** The same for a pack that contains a skin. */
export const skinPackOf = (pack: SkinPack, skin: number): OrderItem => ({
  ...packOf(pack),
  rewards: [
    ...goodsList(pack.payRewardStr),
    ...currencies({ gold: pack.payGold, gift: pack.payGift }).filter(({ goodsCount }) => goodsCount > 0),
    { goodsID: GOODS_TYPE_SKIN, goodsCount: -1, spIcon: `hall/skins/skin_${skin}/skin`, desp: '永久' },
  ],
});
