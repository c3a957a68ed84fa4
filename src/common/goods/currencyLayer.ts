import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { GoodsInfoDataCache } from '../datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT } from '../define/goods';
import { FormatNumToStringYi } from '../tool/format';
import { currency, row } from '../widget/kit';

/** A label with the player's count of one kind of goods. */
class GoodsCounter extends Component {
  constructor(
    private readonly goodsID: number,
    private readonly format: (count: number) => string,
  ) {
    super();
  }

  override onLoad() {
    this.watch(GoodsInfoDataCache, 'refreshGoods', () => {
      this.getComponent(Label)!.text = this.format(GoodsInfoDataCache.getGoodsInfoByID(this.goodsID).goodsCount);
    });
  }
}

/** The player's count of one kind of goods. A click calls `more`. */
export function goodsCounter(
  goodsID: number,
  width: number,
  format: (count: number) => string,
  more?: () => void,
): Node {
  const { node, amount } = currency(`hall/goods/${goodsID}`, width, more);
  amount.node.addComponent(new GoodsCounter(goodsID, format));
  return node;
}

/** The player's coins, vouchers and diamonds, for the top of screens that spend them. */
export const currencyLayer = () =>
  row(
    { gap: 36 },
    ...[GOODS_TYPE_COIN, GOODS_TYPE_GIFT, GOODS_TYPE_GEM].map((id) => goodsCounter(id, 284, FormatNumToStringYi)),
  );
