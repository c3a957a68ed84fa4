import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { golden } from '~/common/widget/look';
import type { Button } from '~/engine/widgets/button';
import type { RichText } from '~/engine/widgets/richText';

/** How long a purchase may stay without an answer. */
const PATIENCE = 5;

/** Offers the strengthening stones that a cannon's upgrade still lacks, for diamonds. */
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

  override onLoad() {
    this.bind(PayInfo, 'backBuyGiftToItems', ({ value }) => {
      if (!value) return;
      this.btnBuy.interactable = true;
      showTips(value.code === 0 ? '道具购买成功' : value.msg);
      if (value.code === 0) this.p_finish();
    });
  }

  /** Only once until the answer is there: a second press would buy them twice. */
  onClickBuy() {
    this.btnBuy.interactable = false;
    PayInfo.sendBuyGiftToItemsRequest(this.order);
    this.scheduleOnce(() => {
      this.btnBuy.interactable = true;
    }, PATIENCE);
  }
}
