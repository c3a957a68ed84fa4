/*
 * Signs in the player whom the app's ZmSdk already knows, and takes payments through it. The SDK
 * and its user are looked up anew for each step, so nothing is stored here and a later change in
 * the app is seen.
 */
import { shell } from '~/common/native/shell';
import { showTips } from '~/common/ui/screens';
import { WebPlatform } from '../../web/WebPlatform';
import type { ChannelSDK } from './channel';

const PAY_RESULTS: Record<string, string> = { '0': '支付成功', '1': '支付失败', '2': '支付取消' };

const sdk = () => shell.ZmSdk?.getInstance();
const user = () => sdk()?.getUserInfo()?.userdata;

export const zm_sdk: ChannelSDK = {
  init() {
    sdk()?.init(({ retcode }) => {
      if (Number(retcode) === 1) showTips('第三方登录失败');
    });
    return Boolean(shell.ZmSdk);
  },

  /** The app has signed the player in. Reports his role to the channel, then signs him in on the web platform. */
  login() {
    const player = user();
    // On false, PlatformThirdLogin shows a tip and starts the SDK again at the next attempt.
    if (!player) return false;
    sdk()?.reportRoleStatus({
      datatype: 3,
      serverid: '1',
      servername: 'h5',
      roleid: player.uid,
      rolename: player.name,
      rolelevel: '1',
      fightvalue: '1',
    });
    WebPlatform.requestSoeasyLogin(player.uid, player.t, player.sign);
    return true;
  },

  logout() {},

  requestOrderID: WebPlatform.requestSoeasyOrderID,

  pay({ packageID, productPrice, productDes }, orderID, signature) {
    const player = user();
    if (!player) return;
    // The fee is the price times 100, rounded because 19.9 * 100 gives 1989.9999999999998 instead
    // of 1990. The web platform's signature goes along as `check`.
    const order = {
      check: signature,
      feeid: packageID,
      fee: Math.round(productPrice * 100),
      feename: productDes,
      extradata: orderID,
      serverid: '1',
      rolename: player.name,
      roleid: player.uid,
      servername: 'h5',
    };
    sdk()?.pay(order, ({ retcode }) => {
      const result = PAY_RESULTS[retcode];
      // Codes that PAY_RESULTS doesn't list show nothing.
      if (result) showTips(result);
    });
  },
};
