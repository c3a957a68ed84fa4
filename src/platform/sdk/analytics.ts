import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { methodsOf } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { compareVersion } from '~/common/tool/format';
import { settings } from '~/config/settings';

/** Each of these SDKs gets reports only if the app came through its own distribution channel. */
const isFrom = (channel: string) => () => SDKMgr.channel?.includes(channel) ?? false;

const kuaishou = methodsOf('com/example/app/Monitor', isFrom('kuaishou'));
export const monitor = {
  initSDK: () => kuaishou('initSDK', 'V', settings.monitorAppId, settings.monitorAppName),
  userRegister: () => kuaishou('userRegister', 'V', String(AccountInfo.userId)),
  /** Prices here and below are in yuan. */
  onPay: (price: number) => kuaishou('onPay', 'V', String(price)),
  onOrderPayed: (price: number) => kuaishou('onOrderPayed', 'V', price),
};

const uc = methodsOf('com/example/app/GISMSDK/gism', isFrom('uc'));
const ucPayments = methodsOf('com/example/game/GISMSDK/gism', isFrom('uc'));
export const GismSDK = {
  initSDK: () => uc('initSDK', 'V', settings.gismAppId, 'planegame'),
  stratGame: () => uc('onStartApp', 'V'),
  exitGame: () => uc('onExitApp', 'V'),
  /** A new account: "visitor" or "account". */
  createGame: (kind: string) => uc('onCreat', 'V', kind),
  payGame: (payId: number, price: number) => ucPayments('onGamePay', 'V', payId, Math.trunc(price)),
};

const toutiao = methodsOf('com/example/app/RangersApp/RangersAppInfo', isFrom('toutiao'));
export const RangersAppInfo = {
  createGame: (kind: string) => toutiao('onCreat', 'V', kind),
  payGame: (payId: number, price: number) => toutiao('onGamePay', 'V', String(payId), price),
};

const baidu = methodsOf('com/example/app/BaiduHelper', isFrom('baidu'));
/** Reports what an advertisement led to. The price of a purchase is in fen, so that it is a whole number. */
export const BaiduHelper = {
  logAction(type: 'REGISTER' | 'PURCHASE', key: 'userId' | 'purchase_money', value: number) {
    if (compareVersion(SDKMgr.getAppVersion(), '1.0.7')) baidu('baiduLogAction', 'V', type, key, value);
  },
};
