import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import type { Received } from '~/common/net/commands';
import { openPrefab } from '~/common/ui/screens';
import type { Node } from '~/engine/node';

export type FirstChargePack = Received<typeof CMD_HALL.PAY_FIRST_CHARGE>['list'][number];

/** Called with "close" and the popup when it closes, and without arguments if there was nothing to open. */
type FirstChargeClosed = (how?: 'close', popup?: Node) => void;

/** The packs for a first payment: checks whether any is left, and opens the popup that sells them. */
export const giftDataManager = {
  getFirstChargeState: () => PayInfo.firstChargeData?.list.some(({ availableTimes }) => availableTimes > 0) ?? false,

  tryOpenFirstChargePanel(parent: Node, closeCallback?: FirstChargeClosed) {
    if (this.getFirstChargeState()) this.openFirstChargePanel(parent, closeCallback);
    else closeCallback?.();
  },

  openFirstChargePanel(parent: Node, closeCallback?: FirstChargeClosed) {
    const packs = PayInfo.firstChargeData?.list;
    if (!packs?.length) return undefined;
    return openPrefab('newFirstChargeLayer', parent, {
      before: (panel) => panel.initData(packs, () => closeCallback?.('close', panel.node)),
    });
  },
};
