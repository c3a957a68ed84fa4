import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo, type PayOrderItem } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GEM } from '~/common/define/goods';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import type { shopLayer } from './shopLayer';

/** Offers a pack of diamonds to a player who has too few. */
export class diamondLessLayer extends PopupBaseLayer {
  /** The text of the button that buys. */
  m_buy_num_label!: Label;
  m_info_label!: Label;
  private item!: PayOrderItem;
  private shop!: shopLayer;

  /** `index` is the offer's place in the shop's catalogue. */
  setData(index: number, shop: shopLayer) {
    const item = PayInfo.orderItemList[index]!;
    const owned = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GEM).goodsCount;
    this.item = item;
    this.shop = shop;
    this.m_buy_num_label.text = `${item.price}元购买`;
    this.m_info_label.text = `充值${item.price}元后共有${item.gift + owned}钻石`;
  }

  onClickBuy() {
    buyOffer(this.item, this.node);
  }

  /** Opens the shop's tab of diamonds. If a purchase of props led here, that one is closed. */
  onClickMore() {
    this.shop.onClickZuanshi();
    const { parent } = this.node;
    (parent?.name === 'diamondToPropLayer' ? parent : this.node).destroy();
  }
}
