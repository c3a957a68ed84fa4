import type { PayInfo } from '~/common/datamodel/hall/PayInfo';

type PriceGroup = NonNullable<typeof PayInfo.ChargeOrderInfo>['priceList'][number];

/** The state of a pack in its series. */
type Standing = 'bought' | 'today' | 'tomorrow' | 'later';

export type Tier = PriceGroup['orderList'][number] & { price: number; standing: Standing };

/** The packs of one price, in their order. */
export function seriesOf({ price, orderList }: PriceGroup): Tier[] {
  const tiers = [...orderList].sort((a, b) => a.levelID - b.levelID);
  const isNext = (index: number) => index > 0 && tiers.slice(0, index).every(({ isBuy }) => isBuy);
  return tiers.map((tier, index) => {
    const open = tier.canBuy ? 'today' : isNext(index) ? 'tomorrow' : 'later';
    return { ...tier, price, standing: tier.isBuy ? 'bought' : open };
  });
}

/** The series with most packs bought; the last one of several, and -1 if nothing is bought. */
export function mostBought(groups: PriceGroup[]): number {
  const counts = groups.map(({ orderList }) => orderList.filter(({ isBuy }) => isBuy).length);
  const most = Math.max(0, ...counts);
  return most ? counts.lastIndexOf(most) : -1;
}
