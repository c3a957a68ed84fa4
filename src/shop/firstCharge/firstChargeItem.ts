/*
 * Turns the data of a pack into one row's texts and starts its purchase. The widgets and `buyNode`
 * must be assigned before `refreshData` runs, and `refreshData` before a click. It can run again
 * whenever newer data arrives.
 */
import { FormatNumToString } from '~/common/tool/format';
import type { Labelled } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import type { FirstChargePack } from './GiftDataManager';

/** One pack for a first payment. */
export class firstChargeItem extends Component {
  /** The highest value of its vouchers, in yuan. */
  m_rewardLabel!: Label;
  m_goldLabel!: Label;
  m_giftLabel!: Label;
  m_priceLabel!: Label;
  m_btnBuy!: Labelled<Button>;
  /** The popup that sells it. */
  buyNode!: Node;
  private data!: FirstChargePack;

  refreshData(data: FirstChargePack) {
    // Kept for the click, which sells the pack shown last.
    this.data = data;
    const { gold, presentMin, presentMax, price, availableTimes } = data;
    // A `presentMax` of 888 vouchers shows as 8.88, while the voucher label below keeps the raw
    // 888.
    this.m_rewardLabel.text = presentMax / 100;
    this.m_goldLabel.text = `${FormatNumToString(gold)}金币`;
    this.m_giftLabel.text = `${presentMin}~${presentMax}红包券`;
    this.m_priceLabel.text = `${price}元`;
    this.m_btnBuy.interactable = availableTimes > 0;
    this.m_btnBuy.label.text = availableTimes > 0 ? '购 买' : '已购买';
  }

  onbtnbuyClick() {
    buyOffer(this.data, this.buyNode);
  }
}
