import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import {
  type ChargeArgs,
  ch_Alipay,
  ch_DXCard,
  ch_JCard,
  ch_JD,
  ch_Other,
  ch_UnionPay,
  ch_Wechat,
  ch_YI,
  ch_YJ,
} from '~/common/define/payChannels';
import { SDKMgr } from '~/common/native/SDKMgr';
import { type AnswerHandler, type FormAnswer, isDone, serviceUrl } from '~/common/net/HttpHelper';
import { type FormFields, formBody } from '~/common/net/signing';
import { showNoAnswer } from '~/common/ui/ask';
import { showTips } from '~/common/ui/screens';
import { isAndroid, settings } from '~/config/settings';
import { forPlayer, game, session } from '~/config/state';
import { log } from '~/engine/log';
import { PlatformYiJieAppPurchases } from '../sdk/channels/SdkPlatform';
import { postCovered } from '../web/postCovered';
import { messageOf, showMessage } from '../web/WebHttpHelper';
import { WebPlatform } from '../web/WebPlatform';

/** How many taps on the hall's hidden button turn test payments into real ones. */
const REAL_PAYMENTS_AFTER = 5;

/** The payment service escapes its texts for HTML. */
const unescapeText = (text: string) => text.replaceAll('&amp;', '&');

/** Posts a form to the payment service. */
const post = <T extends object>(path: string, fields: FormFields, useAnswer: AnswerHandler<T>) =>
  postCovered(serviceUrl(path), formBody(fields), forPlayer(useAnswer), forPlayer(showNoAnswer));

interface Account {
  pay_channel_id?: number | string;
  /** The WeChat app that the account belongs to. */
  app_id?: string;
}

interface PaymentMethod {
  name: string;
  /** The payment service's number for this method. */
  pay_channel: number;
  path: string;
  failed: string;
  prepare?(account: Account): void;
  /** The field of the answer with the order. */
  order: 'xml' | 'str';
  pay(order: string): void;
}

/** Whether payments in another app on the phone are possible. If not, the player reads that. */
function hasApps(name: string) {
  if (!isAndroid()) showTips(`这里不能使用${name}支付，请联系客服`);
  return isAndroid();
}

/**
 * Pays in another app on the phone. The payment service first picks the account that gets the money, then makes the
 * order for it.
 */
const payInApp =
  ({ name, pay_channel, path, failed, prepare, order, pay }: PaymentMethod) =>
  ({ packageID: payId }: ChargeArgs) => {
    if (!hasApps(name)) return;
    const pid = AccountInfo.platformUserId;
    const useAccount: AnswerHandler<Account> = (hasAccount, account) => {
      if (!hasAccount) {
        showMessage(account);
        return;
      }
      prepare?.(account);
      if (!(pid > 0)) {
        showTips(failed);
        return;
      }
      const { pay_channel_id = '' } = account;
      const { APP_ID: appId, APP_CHANNEL: channel } = session;
      const fields = { payId, pid, selfId: '1', pay_channel_id, appId, channel };
      const payOrder: AnswerHandler<FormAnswer> = (ok, answer) => {
        const made = ok && answer[order];
        if (!ok || !isDone(answer)) showMessage(answer);
        else if (made) pay(typeof made === 'string' ? made : JSON.stringify(made));
        else showTips(failed);
      };
      post(path, fields, payOrder);
    };
    post('/pay_channel.php', { pay_channel }, useAccount);
  };

export const WeiXinAppPurchases = payInApp({
  name: '微信',
  pay_channel: 2,
  path: '/pay_wx.php',
  failed: '拉起微信失败，请重新支付',
  prepare: ({ app_id }) => app_id && SDKMgr.getSDK('wechat')?.wxInit(app_id),
  order: 'xml',
  pay: (order) => SDKMgr.getSDK('wechat')?.wxPay(order),
});

export const AliPayAppPurchases = payInApp({
  name: '支付宝',
  pay_channel: 1,
  path: '/pay_zfb.php',
  failed: '支付宝拉起失败，请重新支付',
  order: 'str',
  pay: (order) => SDKMgr.getSDK('ALiPay')?.aliPay(unescapeText(order)),
});

interface YiOrder extends FormAnswer {
  game_appId: string;
  payUrl: string;
  original_wx_appId: string;
}

/** Pays in a mini program of WeChat. */
export function YiAppPurchases({ packageID: payId }: ChargeArgs) {
  if (!hasApps('易')) return;
  const { APP_ID: appId, APP_CHANNEL: channel } = session;
  const fields = { pid: AccountInfo.platformUserId, payId, appId, channel };
  const payOrder: AnswerHandler<YiOrder> = (ok, order) => {
    if (!ok || !isDone(order)) {
      showMessage(order);
      return;
    }
    if (!order.payUrl) {
      showTips('支付拉起失败，请重新支付');
      return;
    }
    const wechat = SDKMgr.getSDK('wechat');
    if (order.game_appId) wechat?.wxInit(order.game_appId);
    wechat?.miniAppPay(order.payUrl, order.original_wx_appId);
  };
  post('/pay_yi.php', fields, payOrder);
}

/** Pays on a page of the web platform. */
export const PlatformWebMobilePay = ({ packageID }: ChargeArgs) => WebPlatform.requestWebPay(packageID);

const methods: Record<number, (args: ChargeArgs) => void> = {
  [ch_Wechat]: WeiXinAppPurchases,
  [ch_Alipay]: AliPayAppPurchases,
  [ch_UnionPay]: () => log.debug('unionpay is not suport!'),
  [ch_JD]: () => log.debug('jd pay is not suport!'),
  [ch_Other]: PlatformWebMobilePay,
  [ch_JCard]: PlatformWebMobilePay,
  [ch_DXCard]: PlatformWebMobilePay,
  [ch_YJ]: PlatformYiJieAppPurchases,
  [ch_YI]: YiAppPurchases,
};

/** Pays through the chosen channel. Nothing here waits for the result: the hall server reports each payment. */
export function AppPurcharse(args: ChargeArgs) {
  const channel = Number(args.channel);
  const isTest = settings.IS_DEBUG_SHOP && game.changePayBtnClickNum < REAL_PAYMENTS_AFTER;
  if (isTest && channel === ch_Wechat) PayInfo.sendTestPay(args.packageID);
  else methods[channel]?.(args);
}

/** Asks the player for the Alipay account to which an exchange offer is paid out. */
export function AliAuthApp(offer: number) {
  const fields = { userId: AccountInfo.userId, zfb_userId: 'zfb_user_id' };
  const useAuthorisation: AnswerHandler<FormAnswer & { str?: string }> = (ok, answer) => {
    if (ok && answer.str) SDKMgr.getSDK('ALiPay')?.aliAuth(unescapeText(answer.str), offer);
    else showTips(messageOf(answer) || '支付宝授权没有完成，请重新兑换');
  };
  post('/aop/test/auth.php', fields, useAuthorisation);
}
