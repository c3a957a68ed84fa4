import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { FormatNumberToString } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { settings } from '~/config/settings';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buy } from '~/platform/payment/purchase';

type WeekPack = NonNullable<typeof PayInfo.weekDiscount>['list'][number];

/** What a pack's card shows. */
export interface PackCard {
  price: Label;
  old_price: Label;
  gold: Label;
  /** The cards of the pack, by their goods' id. */
  counts: Record<number, Label>;
  /** Over a pack that is sold out. */
  buyed: Node;
  buy_click_area: Node;
}

/** Three packs of coins and skill cards at the week's price. */
export class weekDiscountGiftLayer extends PopupBaseLayer {
  override isAni = true;
  items: PackCard[] = [];
  private list: WeekPack[] = [];

  override start() {
    this.bind(PayInfo, 'weekDiscount', ({ value }) => value && this.refreshDiscount(value.list));
    this.bind(PayInfo, 'paymentNofity', () => PayInfo.sendQueryWeekDiscountRequset());
    PayInfo.sendQueryWeekDiscountRequset();
  }

  onClickBuy(_: unknown, index: number) {
    const pack = this.list[index];
    if (!pack) return;
    const { id: packageID, price: productPrice } = pack;
    buy({ channel: settings.ch_Default, packageID, productPrice, productDes: 'test' }, this.node);
  }

  private refreshDiscount(list: WeekPack[]) {
    this.list = list;
    for (const [index, card] of this.items.entries()) if (list[index]) this.initItemData(card, list[index]);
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
