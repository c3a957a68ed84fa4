/*
 * Lets the player choose how many packs of one item to buy, and pays for them with diamonds.
 * setData takes the item and starts at one pack. From then on every change of the number goes
 * through show, which keeps the number, the total price and the step buttons in agreement. Buying
 * compares the total with the diamonds read in onLoad, then asks the hall, and closes the popup on
 * success or when no answer comes.
 */
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo, type PayOrderItem } from '~/common/datamodel/hall/PayInfo';
import {
  GOODS_TYPE_GEM,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_STRONG,
  GOODS_TYPE_WILD,
  goodsList,
} from '~/common/define/goods';
import { packItem } from '~/common/goods/goodsCells';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { clamp } from '~/engine/clamp';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';

const MOST = 99;

const DESCRIPTIONS: Record<number, string> = {
  [GOODS_TYPE_WILD]: '短时间内提高子弹射速',
  [GOODS_TYPE_LOCK]: '锁定飞机，子弹不会被其他飞机阻挡',
  [GOODS_TYPE_SCATTER]: '每次可发射3发子弹',
  [GOODS_TYPE_STRONG]: '可用来升级战机火力值',
};

/** Sells packs of props for diamonds, up to 99 of one kind at once. */
export class diamondToPropLayer extends PopupBaseLayer {
  /** The goods of one pack. */
  itemParent!: Node;
  m_infoLabel!: Label;
  m_num_label!: Label;
  m_minus_btn!: Button;
  m_add_btn!: Button;
  m_buy_btn!: Button;
  /** The price, and the player's diamonds. */
  m_all_num!: Label;
  m_need_num!: Label;
  private item!: PayOrderItem;
  private num = 1;
  /** The player's diamonds when the popup opened. */
  private selfNum = 0;

  setData(item: PayOrderItem) {
    this.item = item;
    const goods = goodsList(item.itemList);
    this.itemParent.removeAllChildren();
    for (const one of goods) this.itemParent.addChild(packItem(one));
    // The text describes a single kind of goods, so it is hidden for a mixed pack. Goods without
    // an entry get an empty text.
    this.m_infoLabel.node.active = goods.length === 1;
    this.m_infoLabel.text = DESCRIPTIONS[goods[0]?.goodsID ?? 0] ?? '';
    this.show(1);
  }

  override onLoad() {
    this.selfNum = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GEM).goodsCount;
    this.m_need_num.text = this.selfNum;
  }

  onClickAdd(step: number) {
    // The number may exceed what the diamonds can pay for; onClickBuy turns such an order down.
    this.show(clamp(this.num + step, 0, MOST));
  }

  onClickMin() {
    this.show(1);
  }

  /** As many as the diamonds can pay for. */
  onClickMax() {
    // With 250 diamonds and a price of 60 this gives 4.
    const count = Math.min(MOST, Math.floor(this.selfNum / this.item.price));
    // At 4 packs the add button goes off although 99 isn't reached. At 0 it stays on.
    this.show(count, count > 0);
  }

  onClickBuy() {
    const { item, num, selfNum } = this;
    const price = num * item.price;
    // A number of 0 gives a price of 0 and stops here too, so no empty order is sent.
    if (price <= 0 || price > selfNum) {
      showTips('您的钻石数量不足,请先购买!');
      return;
    }
    ask(this, PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest({ itemId: item.id, num }), {
      button: this.m_buy_btn,
      seconds: PATIENCE,
      onAnswer: ({ code, msg }) => {
        showTips(code === 0 ? '道具购买成功' : msg);
        // After a refusal the popup stays open with the chosen number.
        if (code === 0) this.node.destroy();
      },
      // The props may have been bought although no answer came, so the shop shows the current goods.
      onNoAnswer: () => {
        HallGoodsInfo.sendGoodslistInfoRequest();
        this.node.destroy();
      },
    });
  }

  private show(count: number, isMost = count === MOST) {
    this.num = count;
    this.m_num_label.text = count;
    this.m_all_num.text = count * this.item.price;
    this.m_minus_btn.interactable = count > 1;
    this.m_add_btn.interactable = !isMost;
  }
}
