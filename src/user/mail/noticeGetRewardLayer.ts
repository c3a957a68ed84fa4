import type { GoodsCount } from '~/common/define/goods';
import { getRewardLayer } from '~/common/goods/getRewardLayer';

/** The goods from one mail while all are being claimed. Its button goes on to the next mail. */
export class noticeGetRewardLayer extends getRewardLayer {
  onContinue: () => void = () => {};

  override setData(goods: GoodsCount[]) {
    this.showGoods(goods);
  }

  onClickContinue() {
    this.onContinue();
    this.node.destroy();
  }
}
