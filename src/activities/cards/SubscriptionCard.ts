import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { FormatNumToString } from '~/common/tool/format';
import { type Labelled, refill } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';

export type CardRecord = NonNullable<typeof PayInfo.ZhizunCardData>['list'][number];

/** The number of tiles for a day's goods. More goods are not shown. */
const TILES = 5;

/** One of the four cards, with its price or today's goods. */
export class SubscriptionCard extends Component {
  /** Shown while the card is on sale. */
  buyNode!: Node;
  buyCardBtn!: Labelled<Button>;
  /** The coins paid at once; only supreme cards have them. */
  showGold?: Label;

  /** Shown while the card is active. */
  usedNode!: Node;
  remainDays!: RichText;
  getCardBtn!: Labelled<Button>;
  buyAlready!: Node;

  daojuNode!: Node;
  /** Builds a tile with goods and a text. */
  goods!: (goodsID: number, text: string) => Node;

  show({ price, remainDay, items, itemsex, inUse, gain }: CardRecord) {
    this.buyCardBtn.label.text = `${price / 100}元购买`;
    this.remainDays.text = `还可以领取${golden(remainDay)}天`;
    const tiles = OnceGoldSplit(items).slice(0, TILES);
    refill(
      this.daojuNode,
      ...tiles.map(({ goodsID, goodsCount }) => {
        const { goodsName } = GoodsInfoDataCache.getGoodsInfoByID(goodsID);
        return this.goods(goodsID, `${goodsName}X${FormatNumToString(goodsCount)}`);
      }),
    );
    const coins = OnceGoldSplit(itemsex).find(({ goodsID }) => goodsID === GOODS_TYPE_COIN);
    if (this.showGold) this.showGold.text = `${coins?.goodsCount ?? 0}金币`;
    this.showState(inUse === 1, gain === 1);
  }

  showState(isInUse: boolean, isTaken: boolean) {
    this.buyNode.active = !isInUse;
    this.usedNode.active = this.buyAlready.active = isInUse;
    this.getCardBtn.label.text = isTaken ? '已领取' : '点击领取';
    this.getCardBtn.interactable = !isTaken;
  }
}
