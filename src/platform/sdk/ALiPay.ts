import { HallExternInfo, TX_ALIPAY } from '~/common/datamodel/hall/HallExternInfo';
import { SDKMgr } from '~/common/native/SDKMgr';
import { showTips } from '~/common/ui/screens';
import { log } from '~/engine/log';
import { keepPayoutAccount } from './payoutAccounts';

/** Payments and payouts through Alipay. The hall server reports the result of a payment. */
export const ALiPay = {
  /** The exchange offer that is paid out when the player has authorised it; used once. */
  offer: undefined as number | undefined,

  init() {
    SDKMgr.onRegisterCallback('ALiPayCallback', 'ALiPay', 'payCallback');
    SDKMgr.onRegisterCallback('authCallback', 'ALiPay', 'authCallback');
  },

  /** Pays an order that the payment service signed. */
  aliPay(order: string) {
    SDKMgr.callShellMethod('aliPay', 'V', order);
  },

  /** Asks the player for the account to which the offer is paid out. */
  aliAuth(authorisation: string, offer: number) {
    this.offer = offer;
    SDKMgr.callShellMethod('authV2', 'V', authorisation);
  },

  payCallback(code: number | string) {
    log.debug('alipay result :', code);
  },

  authCallback(openId?: string) {
    const { offer } = this;
    this.offer = undefined;
    if (offer === undefined) return;
    if (!openId) {
      showTips('支付宝授权没有完成，请重新兑换');
      return;
    }
    keepPayoutAccount(TX_ALIPAY, openId);
    HallExternInfo.sendPresentToMoney(offer, openId, TX_ALIPAY);
  },
};
