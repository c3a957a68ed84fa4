import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { Read } from '~/common/net/ProtoBuilder';
import { openPrefab } from '~/common/ui/screens';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';

export type FirstChargePack = Read<'loginServer.pay.s2c.QueryFirstGiftPay'>['list'][number];

/** What this needs of the first-charge popup. */
export interface FirstChargePanel extends Component {
  initData(list: FirstChargePack[], onClose: () => void): void;
  refreshData(list: FirstChargePack[]): void;
  closePanel(): void;
}

/** Told "close" and the popup when one closes, nothing when there was none to open. */
type FirstChargeClosed = (how?: 'close', popup?: Node) => void;

/** The packs for a first payment: whether any can still be bought, and the one popup that sells them. */
class GiftDataManager {
  private panel: FirstChargePanel | null = null;
  private isBound = false;
  /** Called by the next answer, then forgotten. */
  private dataInitCallback?: () => void;
  private refreshCallback?: () => void;

  /** At each start of the hall. Both callbacks are told that the packs are known anew. */
  init(dataInitCallback?: () => void, refreshCallback?: () => void) {
    if (!this.isBound) BindTool.bind(PayInfo, 'firstChargeData', () => this.receiveFirstChargeData());
    this.isBound = true;
    this.panel = null;
    this.refreshCallback = refreshCallback;
    this.getFirstChargeData(dataInitCallback);
  }

  getFirstChargeState(): boolean {
    return this.packs.some(({ availableTimes }) => availableTimes > 0);
  }

  tryOpenFirstChargePanel(parent: Node, closeCallback?: FirstChargeClosed) {
    if (this.getFirstChargeState()) this.openFirstChargePanel(parent, closeCallback);
    else closeCallback?.();
  }

  openFirstChargePanel(parent: Node, closeCallback?: FirstChargeClosed) {
    if (!this.packs.length) return undefined;
    return openPrefab('newFirstChargeLayer', parent, {
      before: (panel) => {
        this.panel = panel;
        panel.initData(this.packs, () => {
          this.panel = null;
          closeCallback?.('close', panel.node);
        });
      },
    });
  }

  /** After a purchase: an open popup shows what is left, or closes with the last pack. */
  refreshFirstChargeData() {
    this.getFirstChargeData(() => {
      if (!this.getFirstChargeState()) this.panel?.closePanel();
      this.refreshCallback?.();
      this.panel?.refreshData(this.packs);
    });
  }

  private get packs() {
    return PayInfo.firstChargeData?.list ?? [];
  }

  private getFirstChargeData(callback?: () => void) {
    this.dataInitCallback = callback;
    PayInfo.sendFirstChargeRequest();
  }

  private receiveFirstChargeData() {
    const callback = this.dataInitCallback;
    this.dataInitCallback = undefined;
    callback?.();
  }
}
export const giftDataManager = new GiftDataManager();
