import type { ChargeArgs } from '~/common/define/payChannels';
import { PlatformHelper } from '~/common/native/native';
import { showBusy, showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import type { Node } from '~/engine/node';

/** Results of a purchase in the store, for messages without a text. Others are not shown. */
const RESULTS: Record<number, string> = { 11: '支付取消', 12: '支付失败', 13: '支付失败', 14: '支付成功' };

/** Seconds that a purchase may block the screen. */
const TIMEOUT = 5;

/** Keeps all touches until the store has answered. */
let overlay: Node | undefined;

export const ApplePay = {
  /** Buys in the Apple store, whose products are named after our packages. */
  pay({ packageID }: ChargeArgs) {
    overlay = showBusy('正在购买', { seconds: TIMEOUT });
    PlatformHelper.callClassMethod(
      'IAPManager',
      'testShow:andPID:',
      'V',
      `payitem_${packageID}`,
      String(session.MyUserInfo.pid),
    );
  },
};

/** The app calls this once a purchase has ended. The goods come with the hall server's notice. */
export function AppleCallBack(result: number | string, message: string) {
  overlay?.destroy();
  const word = RESULTS[Number(result)];
  if (word) showTips(message || word);
}
