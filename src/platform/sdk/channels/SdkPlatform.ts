import { type ChargeArgs, ch_Other, ch_YJ } from '~/common/define/payChannels';
import { shell } from '~/common/native/shell';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { bus } from '~/engine/events';
import { WebPlatform } from '../../web/WebPlatform';
import type { ChannelSDK } from './channel';
import { qidian_sdk } from './qidian_sdk';
import { tenman_sdk } from './tenman_sdk';
import { zm_sdk } from './zm_sdk';

const channels: Record<string, ChannelSDK> = { a_194: qidian_sdk, a_195: tenman_sdk, c_1: zm_sdk };

/** The channel's SDK, once the app has started it or the player wants to sign in. */
let selected: ChannelSDK | undefined;
/** False while the app may still provide the SDK, which must then be started. */
let isStarted = false;

export function PlatformThirdInit() {
  selected = channels[session.APP_CHANNEL];
  isStarted = selected?.init() ?? false;
}

/** Lets the channel sign the player in. False if this installation belongs to none. */
export function PlatformThirdLogin(): boolean {
  // This channel has no SDK: its app provides a token.
  const isByToken = session.APP_CHANNEL === 'a_186';
  if (!isByToken && !isStarted) PlatformThirdInit();
  if (!isByToken && !selected) return false;
  bus.fire('signInBegun');
  if (isByToken) WebPlatform.requestQIanTangLogin(shell.token ?? '');
  else if (!selected?.login()) {
    showTips('第三方登录失败');
    isStarted = false;
  }
  return true;
}

export function PlatformThirdLogout() {
  selected?.logout();
}

/** Makes an order on the web platform, then lets the channel's SDK take the payment for it. */
export function PlatformYiJieAppPurchases(purchase: ChargeArgs) {
  const sdk = selected;
  sdk?.requestOrderID(purchase.packageID, purchase.productPrice, (orderID, signature) => {
    if (settings.ch_Default === ch_YJ || settings.ch_Default === ch_Other) sdk.pay(purchase, orderID, signature);
  });
}
