import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { GoodsCount } from '~/common/define/goods';
import { type Part, refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';

type PropPack = NonNullable<typeof PayInfo.DaoJuLiBaoDataWild>;

/** Sells a pack with the skill card that has run out, at the table. */
export class DaoJuLiBaoLayer extends Component {
  buyLabel!: Label;
  goodsNode!: Node;
  /** Sets the colours and texts for a card. */
  setLooks!: (card: number) => void;
  /** Builds the tiles of the goods, the card first. */
  goodsPrefab!: (goods: GoodsCount[]) => Part[];
  /** Called when the player closes the popup without a purchase. */
  onRefused = () => {};
  private pack!: PropPack;

  initData(pack: PropPack, card: number) {
    this.pack = pack;
    this.setLooks(card);
    this.buyLabel.text = `${pack.price}元`;
    refill(this.goodsNode, ...this.goodsPrefab(pack.itemList));
  }

  override start() {
    this.bind(PayInfo, 'paid', () => this.node.destroy());
  }

  onClickBuy() {
    buyOffer(this.pack, this.node);
  }

  onClickClose() {
    this.onRefused();
    this.node.destroy();
  }
}
