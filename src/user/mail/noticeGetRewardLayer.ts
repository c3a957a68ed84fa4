import type { GoodsCount } from '~/common/define/goods';
import { getRewardLayer } from '~/common/goods/getRewardLayer';

/** What came out of a mail while all are being claimed: it waits for the player to go on to the next. */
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
