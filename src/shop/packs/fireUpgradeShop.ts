/*
 * Requests the room's upgrade offer, writes it into the labels when it arrives, and sells it on a
 * click. The labels, including those in `daoju`, must be in place before `start`. A payment of any
 * kind destroys the popup.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { goodsList } from '~/common/define/goods';
import { FormatNumToString, FormatNumToStringSW } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';

/** Sells a pack in the room that upgrades the cannon at once. */
export class fireUpgradeShop extends PopupBaseLayer {
  override isAni = true;
  m_price_text!: Label;
  /** The cannon's new multiple. */
  m_gun_level1!: Label;
  gold!: Label;
  /** The numbers of skill cards, by goods id. */
  daoju: Record<number, Label> = {};

  override start() {
    this.watch(PayInfo, 'firePayOrderItem', () => this.show());
    this.bind(PayInfo, 'paid', () => this.node.destroy());
    PayInfo.sendFirePayOrderItemsRequest();
  }

  onclickBuy() {
    // A click before the answer has arrived does nothing.
    if (this.offer) buyOffer(this.offer, this.node);
  }

  private get offer() {
    return PayInfo.firePayOrderItem?.list[0];
  }

  private show() {
    const { offer } = this;
    if (!offer) return;
    this.m_price_text.text = `${offer.price}元`;
    this.m_gun_level1.text = `${FormatNumToStringSW(offer.gunLevel)}倍`;
    this.gold.text = `X${FormatNumToString(offer.gold)}`;
    for (const { goodsID, goodsCount } of goodsList(offer.itemList)) {
      // Goods without a label are skipped. A label whose goods are missing from the offer keeps
      // its old text.
      const count = this.daoju[goodsID];
      if (count) count.text = `X${goodsCount}`;
    }
  }
}
