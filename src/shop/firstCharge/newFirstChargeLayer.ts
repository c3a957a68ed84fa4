import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import type { ScrollView } from '~/engine/widgets/scrollView';
import type { firstChargeItem } from './firstChargeItem';
import { type FirstChargePack, giftDataManager } from './GiftDataManager';

/** How many packs fit without scrolling. */
const VISIBLE = 3;

/** Sells the packs for a first payment, each once in a lifetime. It closes when the last one is sold. */
export class newFirstChargeLayer extends PopupBaseLayer {
  override isAni = true;
  itemScrollView!: ScrollView;
  /** Builds the row of a pack by its position in the list. */
  itemPrefab!: (index: number) => firstChargeItem;
  private items: firstChargeItem[] = [];
  private closeCallback?: () => void;

  initData(list: FirstChargePack[], closeCallback: () => void) {
    this.closeCallback = closeCallback;
    this.items = list.map((_, index) => this.itemPrefab(index));
    for (const { node } of this.items) this.itemScrollView.content.addChild(node);
    this.itemScrollView.vertical = list.length > VISIBLE;
    this.refreshData(list);
  }

  refreshData(list: FirstChargePack[]) {
    for (const [index, pack] of list.entries()) this.items[index]?.refreshData(pack);
  }

  override start() {
    this.bind(PayInfo, 'paymentNofity', () => PayInfo.sendFirstChargeRequest());
    this.bind(PayInfo, 'paid', () => showTips('支付成功'));
    this.listen('onShowGame', PayInfo.sendFirstChargeRequest);
    this.bind(PayInfo, 'firstChargeData', ({ value }) => {
      if (value && giftDataManager.getFirstChargeState()) this.refreshData(value.list);
      else this.closePanel();
    });
  }

  override onClickClose() {
    this.closePanel();
  }

  private closePanel() {
    PayInfo.sendFirstChargeRequest();
    this.closeCallback?.();
    this.closeCallback = undefined;
    this.p_finish();
  }
}
