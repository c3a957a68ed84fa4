/*
 * Shows the current speed-up offer and starts its purchase. The offer lives in `PayInfo`, not in
 * the popup: opening asks the server for it, each offer that arrives redraws the contents, and the
 * buy button reads it again at the moment of the click. A payment or an offer that can't be bought
 * closes the popup.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { currencies, type GoodsCount, goodsList } from '~/common/define/goods';
import { treasurePicture } from '~/common/goods/goodsCells';
import { FormatNumToString } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { extras, refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { buyOffer } from '~/platform/payment/purchase';

const MOST_GOODS = 5;

const nameAndCount = ({ goodsID, goodsCount }: GoodsCount) =>
  `${GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsName}X${FormatNumToString(goodsCount)}`;

/** Sells the pack with which red envelopes need fewer shots. Closes as soon as there is no offer. */
export class hongbaoJiasuLayer extends PopupBaseLayer {
  override isAni = true;
  /** The number of shots that each envelope needs less. */
  lijianLabel!: Label;
  vipLabel!: Label;
  vipBadge!: Sprite;
  priceLabel!: Label;
  /** The goods in the pack. */
  goods!: Node;

  override onLoad() {
    this.watch(PayInfo, 'hongbaoJiasu', (offer) => this.refreshUI(offer));
    this.bind(PayInfo, 'paid', () => this.node.destroy());
    PayInfo.sendHongbaoJiasu();
    AudioManager.playEffect('audio/HongBaoSpeedUp');
  }

  onclickBuy() {
    const item = PayInfo.hongbaoJiasu?.item;
    // Until an offer with an item has arrived, a click does nothing.
    if (item) buyOffer(item, this.node);
  }

  private refreshUI({ canUpdate, item }: NonNullable<typeof PayInfo.hongbaoJiasu>) {
    if (!canUpdate) this.node.destroy();
    // An offer that is open but has no item leaves the popup as it is.
    if (!canUpdate || !item) return;
    const { reducenum, price, vip, gold, itemList } = item;
    this.lijianLabel.text = reducenum;
    this.priceLabel.text = `${price}元 立即加速`;
    this.vipLabel.text = `VIP${vip}\n所有特权`;
    this.vipBadge.path = vip > 0 ? `hall/vipNew/v${vip}` : '';
    // Gold goes first, so the limit cuts the end of the item list: if gold takes one place, four
    // of six items still fit.
    const goods = [...currencies({ gold }), ...goodsList(itemList)].slice(0, MOST_GOODS);
    refill(
      this.goods,
      extras(...goods.map((one): [string, string] => [treasurePicture(one.goodsID), nameAndCount(one)])),
    );
  }
}
