import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { type NativeValue, PlatformHelper } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { compareVersion } from '~/common/tool/format';
import { settings } from '~/config/settings';

/** Each of these SDKs hears only of players who came through its own distribution channel. */
const isFrom = (channel: string) => SDKMgr.channel?.includes(channel) ?? false;

const reporter =
  (channel: string, classPath: string) =>
  (method: string, ...args: NativeValue[]) => {
    if (isFrom(channel)) PlatformHelper.callStaticMethod(classPath, method, 'V', ...args);
  };

const kuaishou = reporter('kuaishou', 'com/example/app/Monitor');
export const monitor = {
  initSDK: () => kuaishou('initSDK', settings.monitorAppId, settings.monitorAppName),
  userRegister: () => kuaishou('userRegister', String(AccountInfo.userId)),
  /** Prices here and below are in yuan. */
  onPay: (price: number) => kuaishou('onPay', String(price)),
  onOrderPayed: (price: number) => kuaishou('onOrderPayed', price),
};

const uc = reporter('uc', 'com/example/app/GISMSDK/gism');
export const GismSDK = {
  initSDK: () => uc('initSDK', settings.gismAppId, 'planegame'),
  stratGame: () => uc('onStartApp'),
  exitGame: () => uc('onExitApp'),
  /** A new account: "visitor" or "account". */
  createGame: (kind: string) => uc('onCreat', kind),
  payGame(payId: number, price: number) {
    if (!isFrom('uc')) return;
    PlatformHelper.callWithSignature('com/example/game/GISMSDK/gism', 'onGamePay', '(II)V', payId, Math.trunc(price));
  },
};

const toutiao = reporter('toutiao', 'com/example/app/RangersApp/RangersAppInfo');
export const RangersAppInfo = {
  createGame: (kind: string) => toutiao('onCreat', kind),
  payGame: (payId: number, price: number) => toutiao('onGamePay', String(payId), price),
};

/** Reports what an advertisement led to. A purchase is told in fen, so that it is a whole number. */
export const BaiduHelper = {
  logAction(type: 'REGISTER' | 'PURCHASE', key: 'userId' | 'purchase_money', value: number) {
    if (!compareVersion(SDKMgr.getAppVersion(), '1.0.7') || !isFrom('baidu')) return;
    const signature = '(Ljava/lang/String;Ljava/lang/String;I)V';
    PlatformHelper.callWithSignature('com/example/app/BaiduHelper', 'baiduLogAction', signature, type, key, value);
  },
};
