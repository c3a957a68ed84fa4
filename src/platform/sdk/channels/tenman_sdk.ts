/*
 * Signs players in and takes payments through the app's QuickSDK. An SDK sign-in stores the uid
 * and name in a shared record, which orders and role reports read later, and passes the token to
 * the web platform. Orders and roles go to the SDK as JSON text.
 */
import { shell } from '~/common/native/shell';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { forPlayer } from '~/config/state';
import { clock } from '~/engine/clock';
import { WebPlatform } from '../../web/WebPlatform';
import type { ChannelSDK } from './channel';

/** The signed-in player. */
const user = { uid: '', username: '' };

/**
 * The type is widened because ChannelSDK has no reportUserInfo; code that holds this object as a
 * plain ChannelSDK can't call it.
 */
export const tenman_sdk: ChannelSDK & { reportUserInfo(): void } = {
  init() {
    const { quickSdkProductCode, quickSdkProductKey } = settings;
    shell.QuickSDK?.init(quickSdkProductCode, quickSdkProductKey, true, () => showTips('init success'));
    return Boolean(shell.QuickSDK);
  },

  login() {
    const { _token, _uid } = shell;
    // A token and uid already in the shell go straight to the web platform, without asking the
    // SDK.
    if (_token && _uid) {
      WebPlatform.requestTenManLogin(_token, _uid);
      return true;
    }
    shell.QuickSDK?.login(
      forPlayer(({ status, message, data }) => {
        // A failed sign-in leaves the stored player as he was.
        if (!status) {
          showTips(message);
          return;
        }
        Object.assign(user, { uid: data.uid, username: data.username });
        WebPlatform.requestTenManLogin(data.token, data.uid);
      }),
    );
    // The answer may still be pending; true only says that there is an SDK to give it.
    return Boolean(shell.QuickSDK);
  },

  logout: () => shell.QuickSDK?.logout(() => showTips('Game:成功退出游戏')),

  requestOrderID: WebPlatform.requestTenManOrderID,

  pay({ productPrice, productDes }, orderID) {
    // The web platform's order id travels as cpOrderNo, and the price is passed on unconverted,
    // unlike in zm_sdk.
    const order = {
      productCode: settings.quickSdkProductCode,
      uid: user.uid,
      userRoleId: 'roleId1',
      userRoleName: user.username,
      serverId: 1,
      userServer: '内测1区',
      userLevel: 1,
      cpOrderNo: orderID,
      amount: productPrice,
      subject: productDes,
      desc: productDes,
      callbackUrl: '',
      extrasParams: '',
      goodsId: 'goods',
      count: 1,
      quantifier: '个',
    };
    // The SDK's own message comes first, even after a success; the status picks a text only if the
    // message is empty.
    shell.QuickSDK?.pay(JSON.stringify(order), ({ status, message }) =>
      showTips(message || (status ? '支付成功' : '支付失败')),
    );
  },

  /** Reports the player's role to the channel. The game has no roles, so it is always the same. */
  reportUserInfo() {
    const role = {
      isCreateRole: true,
      roleCreateTime: clock.date(),
      uid: user.uid,
      serverId: 1,
      serverName: '内测1区',
      userRoleName: user.username,
      userRoleId: 'roleId1',
      userRoleBalance: 1,
      vipLevel: 1,
      userRoleLevel: 1,
      partyId: 1,
      partyName: '行会名称',
      gameRoleGender: '男',
      gameRolePower: 100,
      partyRoleId: 1,
      partyRoleName: '会长',
      professionId: '1',
      profession: '武士',
      friendlist: '',
    };
    // Here the status decides first, and the SDK's message is shown only for a failure.
    shell.QuickSDK?.uploadGameRoleInfo(JSON.stringify(role), ({ status, message }) =>
      showTips(status ? '提交信息成功' : message),
    );
  },
};
