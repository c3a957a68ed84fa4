import { clock } from '~/engine/clock';
import { SDKMgr } from '../../native/SDKMgr';
import type { PaymentNotifyItem } from './PayInfo';

/** Seconds in which `monitor` receives at most one payment. */
const MONITOR_GAP = 2;
let lastMonitored = Number.NEGATIVE_INFINITY;

/** Reports payments to the advertising partners, in yuan. One of them needs whole numbers and gets fen. */
export function reportPurchases(payments: PaymentNotifyItem[]) {
  const last = payments.at(-1);
  if (last && last.price > 0) {
    SDKMgr.getSDK('GismSDK')?.payGame(last.payID, last.price / 100);
    SDKMgr.getSDK('RangersAppInfo')?.payGame(last.payID, last.price / 100);
    SDKMgr.getSDK('BaiduHelper')?.logAction('PURCHASE', 'purchase_money', last.price);
  }

  const [first] = payments;
  if (!first || clock.now - lastMonitored <= MONITOR_GAP) return;
  lastMonitored = clock.now;
  SDKMgr.getSDK('monitor')?.onPay(first.price / 100);
}
