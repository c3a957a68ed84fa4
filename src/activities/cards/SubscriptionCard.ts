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

/** Tiles for the goods of a day; what a card has beyond them is not shown. */
const TILES = 5;

/** One of the four cards: what it costs, or what it brings today. */
export class SubscriptionCard extends Component {
  /** Of a card on sale. */
  buyNode!: Node;
  buyCardBtn!: Labelled<Button>;
  /** The coins that come at once; of supreme cards only. */
  showGold?: Label;

  /** Of a card in use. */
  usedNode!: Node;
  remainDays!: RichText;
  getCardBtn!: Labelled<Button>;
  buyAlready!: Node;

  daojuNode!: Node;
  /** Builds the tile of some goods with their text. */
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
