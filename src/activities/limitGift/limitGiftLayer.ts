/*
 * Fills the gift popup, runs its countdown and starts the purchase. initData stores the pack and
 * writes its texts, and a click on the pay button passes that stored pack to buyOffer. The click
 * handler does not wait for a result: the popup finishes when PayInfo reports 'paid'.
 */
import { type LimitGift, PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { serverTime } from '~/common/tool/serverTime';
import { formatTimeString } from '~/common/tool/time';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { extras, refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';

/**
 * Goods without an entry here are named 道具卡.
 */
const CARDS: Record<number, string> = {
  [GOODS_TYPE_WILD]: '狂暴卡',
  [GOODS_TYPE_LOCK]: '瞄准卡',
  [GOODS_TYPE_SCATTER]: '散射卡',
};

/** Sells one pack of coins and skill cards a day. */
export class limitGiftLayer extends PopupBaseLayer {
  m_priceLabel!: Label;
  m_oriPriceLabel!: Label;
  m_goldCountLabel!: Label;
  m_itemParent!: Node;
  m_hourLabel!: Label;
  m_minLabel!: Label;
  m_secLabel!: Label;
  private gift?: LimitGift;

  initData(gift: LimitGift) {
    this.gift = gift;
    const { price, oldPrice, gold, itemList } = gift;
    this.m_priceLabel.text = `${price}元限时抢购`;
    this.m_oriPriceLabel.text = `原价${oldPrice}元`;
    this.m_goldCountLabel.text = `金币x${gold}`;
    const items = itemList.map(({ goodsID, goodsCount }): [string, string] => [
      `hall/goods/${goodsID}`,
      `${CARDS[goodsID] ?? '道具卡'}x${goodsCount}`,
    ]);
    // A pack without items hides the whole row instead of leaving it blank.
    this.m_itemParent.active = items.length > 0;
    refill(this.m_itemParent, extras(...items));
  }

  override start() {
    // Called directly, so the labels need not wait for the timer.
    this.countDown();
    this.schedule(() => this.countDown(), 1);
    this.bind(PayInfo, 'paid', () => this.p_finish());
  }

  onbtnBuyClick() {
    // Before initData there is no pack, and a click does nothing.
    if (this.gift) buyOffer(this.gift, this.node);
  }

  /** Shows the time until midnight. */
  private countDown() {
    const now = serverTime.date();
    // At 22:30:15 this is 81,015, which leaves 5,385 seconds: 1 hour, 29 minutes and 45 seconds.
    const passed = now.getHours() * 3600 + now.getMinutes() * 60 + now.getSeconds();
    const [hours = '', minutes = '', seconds = ''] = formatTimeString(86_400 - passed).split(':');
    this.m_hourLabel.text = hours;
    this.m_minLabel.text = minutes;
    this.m_secLabel.text = seconds;
  }
}
