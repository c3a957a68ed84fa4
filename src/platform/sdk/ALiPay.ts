import { HallExternInfo, TX_ALIPAY } from '~/common/datamodel/hall/HallExternInfo';
import { SDKMgr } from '~/common/native/SDKMgr';
import { showTips } from '~/common/ui/screens';
import { forPlayer } from '~/config/state';
import { log } from '~/engine/log';
import { keepPayoutAccount } from './payoutAccounts';

/** Payments and payouts through Alipay. The hall server reports the result of a payment. */
export const ALiPay = {
  /** Handles the answer to the last authorisation; once, and not if somebody else has signed in meanwhile. */
  answer: undefined as ((openId?: string) => void) | undefined,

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
    this.answer = forPlayer((openId) => this.onAuthorised(offer, openId));
    SDKMgr.callShellMethod('authV2', 'V', authorisation);
  },

  payCallback(code: number | string) {
    log.debug('alipay result :', code);
  },

  authCallback(openId?: string) {
    const { answer } = this;
    this.answer = undefined;
    answer?.(openId);
  },

  onAuthorised(offer: number, openId?: string) {
    if (!openId) {
      showTips('支付宝授权没有完成，请重新兑换');
      return;
    }
    keepPayoutAccount(TX_ALIPAY, openId);
    HallExternInfo.sendPresentToMoney(offer, openId, TX_ALIPAY);
  },
};
