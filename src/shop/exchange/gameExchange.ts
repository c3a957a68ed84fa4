import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { EXCHANGE_FOR_COINS, type ExchangeItem, HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { FormatNumToString, FormatNumToStringSW } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Button } from '~/engine/widgets/button';
import type { RichText } from '~/engine/widgets/richText';
import { isOpenTo } from './offers';

/** The most expensive offer of coins that the player can take now, and that leaves him some vouchers. */
export function coinOffer(vouchers: number): ExchangeItem | undefined {
  return HallExternInfo.BackQueryExchangeItem.filter(
    (offer) =>
      offer.goodType === EXCHANGE_FOR_COINS &&
      offer.price < vouchers &&
      isOpenTo(offer, vouchers, AccountInfo.menberOrder),
  )
    .sort((a, b) => a.price - b.price)
    .at(-1);
}

/** For a player at the table who has run out of coins: offers some for his vouchers. */
export class gameExchange extends PopupBaseLayer {
  showRichText!: RichText;
  m_okBtn!: Button;
  private goodItem?: ExchangeItem;

  override start() {
    this.bind(HallExternInfo, 'ExchangeGoodsInfo', () => this.p_finish());
    this.bind(HallExternInfo, 'isExchanging', ({ value }) => {
      this.m_okBtn.isDeaf = value;
    });
    // The table has requested the offers before, so they are shown at once.
    this.watch(HallExternInfo, 'BackQueryExchangeItem', () => this.propose());
    HallExternInfo.sendRequestQueryExchangeItem();
  }

  onClickConfirmed() {
    if (this.goodItem) HallExternInfo.sendExChangeGoods(this.goodItem.id);
  }

  private propose() {
    if (!HallExternInfo.BackQueryExchangeItem.length) return;
    this.goodItem = coinOffer(GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT).goodsCount);
    if (!this.goodItem) {
      this.p_finish(false);
      return;
    }
    this.m_okBtn.node.active = true;
    const { price, num } = this.goodItem;
    this.showRichText.text = `<color=#7bf05a>${FormatNumToString(price)}红包券</color> 兑换 <color=#00ffcc>${FormatNumToStringSW(num)}金币</color>`;
  }
}
