/*
 * Signs players in and takes payments through the app's HuoSdk. Starting it installs one set of
 * callbacks, and sign-in answers pass through a replaceable handler to the web platform. A payment
 * carries the order id that the web platform made beforehand.
 */
import { type HuoLogin, type HuoResult, shell } from '~/common/native/shell';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { forPlayer } from '~/config/state';
import { WebPlatform } from '../../web/WebPlatform';
import type { ChannelSDK } from './channel';

const SUCCESS = 2;

/** Some apps send the status as a text. */
const isSuccess = ({ status }: HuoResult) => Number(status) === SUCCESS;

function onSignedIn(result: HuoLogin) {
  if (isSuccess(result)) WebPlatform.requestQiDianLogin(result.user_token, result.mem_id);
  else showTips(result.msg);
}
/** Handles the SDK's next answer. It may also sign in somebody unasked. */
let answer = onSignedIn;

export const qidian_sdk: ChannelSDK = {
  init() {
    const { HuoSdk } = shell;
    if (!HuoSdk) return false;
    HuoSdk.callback = {
      init(result) {
        if (!isSuccess(result)) showTips(result.msg);
      },
      // Looks the handler up at each answer; passing `answer` itself would fix it to onSignedIn
      // and bypass what login() sets.
      login: (result) => answer(result),
      pay() {},
      uprole() {},
      logout() {},
    };
    HuoSdk.init({ app_id: settings.huoSdkAppId });
    return true;
  },

  login() {
    const { user_token, mem_id } = shell;
    // With both values already in the shell, the SDK needn't ask the player.
    if (user_token && mem_id) {
      WebPlatform.requestQiDianLogin(user_token, mem_id);
      return true;
    }
    const onAnswer = forPlayer(onSignedIn);
    // Set before the SDK is called, so that even an immediate answer finds it. It restores
    // onSignedIn first, so the check for a changed player covers one answer only.
    answer = (result) => {
      answer = onSignedIn;
      onAnswer(result);
    };
    shell.HuoSdk?.login();
    // True means that the SDK was asked, not that the player is signed in.
    return Boolean(shell.HuoSdk);
  },

  logout: () => shell.HuoSdk?.logout(),

  requestOrderID: WebPlatform.requestQiDianOrderID,

  pay({ productPrice, productDes }, orderID) {
    shell.HuoSdk?.pay({
      'order-currency': 'CNY',
      'order-cp_order_id': orderID,
      'order-product_price': productPrice,
      'order-product_id': 1,
      'order-product_name': productDes,
      'order-product_desc': productDes,
      'order-ext': '',
      'role-event': 5,
      'role-server_id': '',
      'role-server_name': '',
      'role-role_id': '',
      'role-role_name': '',
      'role-role_level': 0,
      'role-role_vip': 0,
    });
  },
};
