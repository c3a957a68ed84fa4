/*
 * Sells the deposit of the pack given to setData, which must be called before the pay button is
 * used. The agreement popup shares this class, so goods that arrive close it together with the
 * deposit popup.
 */
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { updateImage } from '~/common/widget/assets';
import type { Sprite } from '~/engine/widgets/sprite';
import type { Toggle } from '~/engine/widgets/toggle';
import { buyOffer } from '~/platform/payment/purchase';

type Pack = NonNullable<typeof PayInfo.double11Gift>['payOrderItem'][number];

/** Explains the deposit, and sells it to players who agree. The agreement is a popup of the same class. */
export class payDingjin extends PopupBaseLayer {
  override isAni = true;
  checkBox!: Toggle;
  m_pack?: Sprite;
  private data!: Pack;

  setData(data: Pack) {
    this.data = data;
    // An unknown pack gives -1 and a missing sale gives 0; both end at the first picture.
    const index = Math.max(0, PayInfo.double11Gift?.payOrderItem.findIndex(({ id }) => id === data.id) ?? 0);
    if (this.m_pack) updateImage(this.m_pack, `hall/double11/${index + 1}`);
  }

  override start() {
    this.bind(HallGoodsInfo, 'offsetGoodsInfo', () => this.p_finish());
  }

  onClickPay() {
    if (!this.checkBox.isChecked) {
      showTips('需同意预售协议');
      return;
    }
    // The purchase is attached to the parent, since this popup is finished right after.
    buyOffer({ ...this.data, name: '预售定金' }, this.node.parent!);
    this.p_finish();
  }

  onClickXieyi() {
    openPrefab('payDingjinXieyi', this.node);
  }
}
