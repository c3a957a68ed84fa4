import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { FormatNumberToString } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';

type WeekPack = NonNullable<typeof PayInfo.weekDiscount>['list'][number];

/** The parts of a pack's card. */
interface PackCard {
  price: Label;
  old_price: Label;
  gold: Label;
  /** The labels of the pack's skill cards, by the goods' id. */
  counts: Record<number, Label>;
  /** Covers a pack that is sold out. */
  buyed: Node;
  buy_click_area: Node;
}

/** Three weekly packs with coins and skill cards at a reduced price. */
export class weekDiscountGiftLayer extends PopupBaseLayer {
  override isAni = true;
  items: PackCard[] = [];

  override start() {
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && PayInfo.sendQueryWeekDiscountRequset());
    this.watch(PayInfo, 'weekDiscount', ({ list }) => {
      for (const [index, card] of this.items.entries()) if (list[index]) this.initItemData(card, list[index]);
    });
    PayInfo.sendQueryWeekDiscountRequset();
  }

  onClickBuy(index: number) {
    const pack = PayInfo.weekDiscount?.list[index];
    if (pack) buyOffer(pack, this.node);
  }

  private initItemData(card: PackCard, { price, oldPrice, gold, availableTimes, itemList }: WeekPack) {
    card.price.text = `${price}元`;
    card.old_price.text = `原价${oldPrice}元`;
    card.gold.text = `x${FormatNumberToString(gold)}`;
    card.buyed.active = availableTimes === 0;
    card.buy_click_area.active = availableTimes !== 0;
    for (const { goodsID, goodsCount } of OnceGoldSplit(itemList)) {
      const count = card.counts[goodsID];
      if (count) count.text = `x${goodsCount}`;
    }
  }
}
