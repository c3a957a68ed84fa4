/*
 * Fills a popup that sells a skin pack and starts its purchase. A subclass supplies the data
 * through showPack and decides where onClickGet leads. The widgets must be assigned before
 * showPack runs, as it writes to them directly. The pack it stores is the one that a later click
 * on the buy button pays for.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { currencies, type GoodsCount, goodsList } from '~/common/define/goods';
import { treasurePicture } from '~/common/goods/goodsCells';
import { FormatNumToString } from '~/common/tool/format';
import { timeSpan } from '~/common/tool/time';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { updateImage } from '~/common/widget/assets';
import { type Labelled, lightOf } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { buyOffer } from '~/platform/payment/purchase';

/** The data of an activity's pack. */
interface SkinPack {
  /**
   * True once the skin is owned. The buy button then says so and can't be pressed.
   */
  getSkinForever: boolean;
  startTime: number;
  endTime: number;
  payID: number;
  payPrice: number;
  payGold: number;
  payGift: number;
  /**
   * Goods as text, such as "1001:5|1202:3" for two goods with their counts.
   */
  payRewardStr: string;
  payName: string;
}

/** Diamonds first, then coins, then the other goods. */
const contents = ({ payGold, payGift, payRewardStr }: SkinPack): GoodsCount[] => [
  ...currencies({ gift: payGift }),
  ...currencies({ gold: payGold }),
  ...goodsList(payRewardStr),
];

/** Sells a skin for good, together with other goods, during an activity. */
export abstract class SkinPackLayer extends PopupBaseLayer {
  override isAni = true;
  timeTipLabel!: Label;
  buyBtn!: Labelled<Button>;
  /** Leads to where the skin can be earned. */
  getBtn!: Button;
  /**
   * The slots for the goods, in the order in which they are filled.
   */
  itemList: { card: Node; icon: Sprite; label: Label }[] = [];
  private data?: SkinPack;

  abstract onClickGet(): void;

  onClickBuy() {
    // Nothing can be bought until showPack has delivered a pack.
    if (!this.data) return;
    const { payID, payPrice, payName } = this.data;
    buyOffer({ id: payID, price: payPrice, name: payName }, this.node);
  }

  override onClickClose() {
    AccountInfo.sendIntoSkinInfo();
    this.p_finish();
  }

  showPack(data: SkinPack) {
    this.data = data;
    this.timeTipLabel.text = `活动时间：${timeSpan('yyyy.MM.dd', data.startTime, data.endTime)}`;
    this.buyBtn.label.text = data.getSkinForever ? '已获得' : `${data.payPrice}元抢购`;
    // One value sets both, so the button's light goes out together with the button.
    this.buyBtn.interactable = lightOf(this.buyBtn).active = !data.getSkinForever;
    const goods = contents(data);
    for (const [index, { card, icon, label }] of this.itemList.entries()) {
      const one = goods[index];
      // Set in both directions, so a slot hidden for a short pack returns with a longer one. With
      // two slots and one kind of goods, the second slot is hidden.
      card.active = one !== undefined;
      if (!one) continue;
      updateImage(icon, treasurePicture(one.goodsID));
      label.text = `x${FormatNumToString(one.goodsCount)}`;
    }
  }
}
