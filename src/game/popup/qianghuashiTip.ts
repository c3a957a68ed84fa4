import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { golden } from '~/common/widget/look';
import type { Button } from '~/engine/widgets/button';
import type { RichText } from '~/engine/widgets/richText';

/** Sells the strengthening stones that are missing for a cannon's upgrade, for diamonds. */
export class qianghuashiTip extends PopupBaseLayer {
  override isAni = true;
  needStrong!: RichText;
  useZhuanshi!: RichText;
  btnBuy!: Button;
  private order = { itemId: 0, num: 0 };

  init(missing: number, price: number, order: { itemId: number; num: number }) {
    this.order = order;
    this.needStrong.text = `还需要${golden(`${missing}强化石`)}才能升级~`;
    this.useZhuanshi.text = `是否消耗${golden(`${price * missing}钻石`)}补齐强化石升级？`;
  }

  onClickBuy() {
    ask(this, PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest(this.order), {
      button: this.btnBuy,
      seconds: PATIENCE,
      onAnswer: ({ code, msg }) => {
        showTips(code === 0 ? '道具购买成功' : msg);
        if (code === 0) this.p_finish();
      },
      // The stones may have been bought although no answer came. The panel behind knows how many are still missing.
      onNoAnswer: () => {
        HallGoodsInfo.sendGoodslistInfoRequest();
        this.p_finish();
      },
    });
  }
}
