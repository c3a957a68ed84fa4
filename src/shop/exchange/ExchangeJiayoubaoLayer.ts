/*
 * Shows the pack that belongs to an offer and starts its purchase. The offer's payID links the
 * two: packOf looks it up in an answer of the hall, which has to be there before setData is
 * called. A tap on the price asks the hall again, and the payment starts only if the pack can
 * still be bought. The popup closes once a payment is reported.
 */
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { ExchangeItem } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_COIN, goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { extras, type Labelled, picture, refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { pictureOf, yuanOf } from './offers';

type Pack = NonNullable<typeof PayInfo.exchagneJiayoubao>['list'][number];

/** How many goods fit in a row. */
const CELLS = 4;

/** For an offer that the player has used up today: sells further exchanges, with extra goods. */
export class ExchangeJiayoubaoLayer extends PopupBaseLayer {
  lizengcountLabel!: Label;
  yuanLabel!: Label;
  priceLabel!: Labelled<Button>;
  m_icon!: Node;
  m_goods!: Node;
  private offer!: ExchangeItem;

  setData(offer: ExchangeItem) {
    // Must come before packOf, which reads the payID from this field.
    this.offer = offer;
    const pack = this.packOf(PayInfo.exchagneJiayoubao);
    if (!pack?.canBuy) {
      this.node.destroy();
      return;
    }
    const { addNum, price, gold, itemList } = pack;
    this.lizengcountLabel.text = `立赠${addNum}次兑换次数`;
    this.yuanLabel.text = `${yuanOf(offer)}!`;
    this.priceLabel.label.text = `${price}元`;
    refill(this.m_icon, picture(pictureOf(offer), 300, 260));
    const coins = gold > 0 ? [{ goodsID: GOODS_TYPE_COIN, goodsCount: gold }] : [];
    // Coins come first and count as a cell: with coins and five other goods, the coins and the
    // first three goods are shown.
    const goods = [...coins, ...goodsList(itemList)].slice(0, CELLS);
    const cells = goods.map(({ goodsID, goodsCount }): [string, string] => {
      const { goodsName } = GoodsInfoDataCache.getGoodsInfoByID(goodsID);
      return [`hall/goods/${goodsID}`, `${goodsName}X${FormatNumToString(goodsCount)}`];
    });
    refill(this.m_goods, extras(...cells));
  }

  override start() {
    this.bind(PayInfo, 'paid', () => this.p_finish());
  }

  onclickBuy() {
    // The pack on display may be out of date by now, so the decision rests on the new answer and
    // not on the one that setData used.
    ask(this, PayInfo, 'exchagneJiayoubao', () => PayInfo.sendExchangeJiayoubao(this.offer.payID), {
      button: this.priceLabel,
      seconds: PATIENCE,
      onAnswer: (answer) => {
        const pack = this.packOf(answer);
        if (pack?.canBuy) buyOffer(pack, this.node);
        else this.p_finish();
      },
    });
  }

  private packOf(answer: typeof PayInfo.exchagneJiayoubao): Pack | undefined {
    // Undefined if there is no answer yet or the list has no pack for this offer; both callers
    // treat that like a pack that can't be bought.
    return answer?.list.find(({ id }) => id === this.offer.payID);
  }
}
