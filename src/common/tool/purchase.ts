import { isIos, settings } from '~/config/settings';
import { POP_LAYER_ZORDER, session } from '~/config/state';
import type { Node } from '~/engine/node';
import { AccountInfo } from '../datamodel/hall/AccountInfo';
import { type ChargeArgs, ch_Other, ch_YJ } from '../define/payChannels';
import { HttpHelper, isDone, serviceUrl } from '../net/HttpHelper';
import { signed } from '../net/signing';
import { AppPurcharse } from '../sdk/AppPurchaseRelate';
import { ApplePay } from '../sdk/applePay';
import { openPrefab, showTips } from './ui';

const ADULT = 18;
/** Which of its checks the platform is asked for. */
const PAYMENT_CHECK = 3;

/**
 * Buys something for real money. A player who has not proven his name may have to do so first; minors can't pay.
 * What opens stands on the selling screen.
 */
export function buy(args: ChargeArgs, parent: Node) {
  if (session.realName) {
    pay(args, parent);
    return;
  }
  const fields = signed({ userId: AccountInfo.userId, type: PAYMENT_CHECK });
  HttpHelper.post(serviceUrl('/check_card.php'), fields, (ok, answer) => {
    if (!ok) return;
    if (isDone(answer) && Number(answer.is_pay_card) === 1) {
      openPrefab('realNameAuthenticationLayer', null, { after: (form) => form.setcloseBtnVisible(false) });
    } else pay(args, parent);
  });
}

function pay(args: ChargeArgs, parent: Node) {
  if (session.realName && session.MyUserInfo.age < ADULT) showTips('未满18周岁，无法充值!');
  else if (settings.OnlineConfig_review === 'on') return;
  else if (isIos()) ApplePay.pay(args);
  else if (settings.ch_Default === ch_Other || settings.ch_Default === ch_YJ) AppPurcharse(args);
  else openPrefab('ChooseChargeLayer', parent, { order: POP_LAYER_ZORDER, after: (chooser) => chooser.init(args) });
}
