/*
 * Fills one row of the daily packs and sells its pack. The prefab sets the label and the button,
 * then `init` brings the pack and the popup that `onClickBuy` hands on to the purchase.
 */
import type { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { currencies } from '~/common/define/goods';
import { goodItems } from '~/common/goods/goodsCells';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import type { Labelled } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';

type DayPack = NonNullable<typeof PayInfo.dayDiscount>['list'][number];

/** The x positions of a pack's goods. More goods are not shown. */
const PLACES = [-239, -103, 40, 180];

/** One pack of the daily discount. */
export class discountItem extends Component {
  price!: Label;
  buyBtn!: Labelled<Button>;
  private pack!: DayPack;
  private popup!: Node;

  /**
   * Meant for one call on a new row: the goods are added as children, and earlier ones are not
   * removed.
   */
  init(pack: DayPack, popup: Node) {
    this.pack = pack;
    this.popup = popup;
    const { price, availableTimes, itemList } = pack;
    this.price.text = `${price}元`;
    this.buyBtn.label.text = availableTimes === 0 ? '明日再来' : `${price}元`;
    // Only exactly 0 locks the button; any other value leaves the pack for sale.
    this.buyBtn.interactable = availableTimes !== 0;
    // Currencies come first, so they keep their places when a pack has more than four goods. With
    // fewer, the places on the right stay empty.
    const goods = [...currencies(pack), ...OnceGoldSplit(itemList)];
    for (const [index, x] of PLACES.entries())
      if (goods[index]) this.node.addChild(goodItems(goods[index])).setPosition(x, 17);
  }

  onClickBuy() {
    buyOffer(this.pack, this.popup);
  }
}
