import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallExternInfo, TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { methodsOf } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { type AnswerHandler, HttpHelper, NO_ANSWER, serviceUrl } from '~/common/net/HttpHelper';
import { showTips } from '~/common/ui/screens';
import { isAndroid, settings } from '~/config/settings';
import { forPlayer, session } from '~/config/state';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { BindTool } from '~/engine/observable';
import { beginSignIn } from '../web/enterHall';
import { onUnitedPlatFormLoginFailed, onUnitedPlatFormWechatData } from '../web/UnitedPlatFormLogin';
import { keepPayoutAccount } from './payoutAccounts';

const RESULTS: Record<string, string> = { '0': '登录成功', '-1': '登录失败', '-2': '用户取消登录' };

/** WeChat reports a failure by an `errcode`. */
interface WechatAnswer {
  errcode?: number | string;
  errmsg?: string;
  openid: string;
}
const hasFailed = ({ errcode = 0 }: WechatAnswer) => Number(errcode) !== 0;
interface TokenAnswer extends WechatAnswer {
  access_token: string;
}
interface UserAnswer extends WechatAnswer {
  unionid: string;
  nickname: string;
  headimgurl: string;
}

const callWechat = methodsOf('com/example/app/wechat/WeChat');

/** Sign-in, payouts and payments through WeChat. The hall server reports the result of a payment. */
export const wechat = {
  /**
   * Handles the answer to the last authorisation that the player was asked for; once, and not if somebody else has
   * signed in meanwhile.
   */
  answer: undefined as ((result: number | string) => void) | undefined,

  init() {
    SDKMgr.onRegisterCallback('wxLoginCallback', 'wechat', 'loginCallback');
    SDKMgr.onRegisterCallback('wxShareCallback', 'wechat', 'shareCallback');
    SDKMgr.onRegisterCallback('openInstallCallback', 'wechat', 'installCallback');
    this.wxInit(settings.wechatAppId);
    // The account with which a player signs in also receives his payouts.
    BindTool.bind(AccountInfo, 'userInfoAccount', () => {
      const { wechatAccount } = session.MyUserInfo;
      if (wechatAccount) keepPayoutAccount(TX_WECHAT, wechatAccount);
    });
  },

  /** Registers the native SDK with an app id; a payment may need another than the sign-in. */
  wxInit(appId: string) {
    SDKMgr.callShellMethod('wxInit', 'V', appId);
  },

  /** Asks the player for his WeChat account: to sign in, or to pay out the offer. */
  wxLogin(offer?: number) {
    const isSignIn = offer === undefined;
    if (isSignIn) bus.fire('signInBegun');
    const ifCurrent = isSignIn ? beginSignIn() : forPlayer;
    this.answer = ifCurrent((result) => this.onAuthorised(result, offer));
    // A payment may have set another app id.
    this.wxInit(settings.wechatAppId);
    callWechat('wxLogin', 'V');
  },

  /** Pays an order that the payment service made, as JSON text. */
  wxPay(order: string) {
    callWechat('wechatPay', 'V', order);
  },

  /** Pays on a page of the mini program. */
  miniAppPay(page: string, appId: string) {
    callWechat('miniAppPay', 'V', page, appId);
  },

  loginCallback(result?: number | string) {
    if (result === undefined) return;
    log.debug('wxlogin', result, RESULTS[result] ?? '');
    const { answer } = this;
    this.answer = undefined;
    answer?.(result);
  },

  onAuthorised(result: number | string, offer?: number) {
    const isAgreed = Number(result) === 0;
    if (isAgreed && !isAndroid()) return;
    const code = isAgreed && callWechat('getCode', 'S');
    // The app returns "null" if it has none.
    if (code && code !== 'null') this.getToken(code, offer);
    else if (offer !== undefined) showTips('微信授权没有完成，请重新兑换');
    else onUnitedPlatFormLoginFailed((!isAgreed && RESULTS[result]) || '登录失败');
  },

  shareCallback(result: number | string) {
    log.debug('shareCallback', result);
  },

  /** Logs who invited the player to install the app. */
  installCallback(_code: number | string, data?: string) {
    if (!data) return;
    try {
      log.debug('wx invitecode : ', JSON.parse(data).userid);
    } catch {
      log.warn("the install data can't be read");
    }
  },

  getToken(code: string, offer?: number) {
    const isSignIn = offer === undefined;
    if (isSignIn) bus.fire('signingIn');
    const fail = isSignIn ? onUnitedPlatFormLoginFailed : showTips;
    const query = `code=${encodeURIComponent(code)}&grant_type=authorization_code`;
    const useToken: AnswerHandler<TokenAnswer> = (ok, answer) => {
      if (!ok || hasFailed(answer) || !answer.openid) {
        fail((ok && answer.errmsg) || '微信token获取失败');
        return;
      }
      if (isSignIn) {
        this.getUserInfo(answer.access_token, answer.openid);
        return;
      }
      keepPayoutAccount(TX_WECHAT, answer.openid);
      HallExternInfo.sendPresentToMoney(offer, answer.openid, TX_WECHAT);
    };
    HttpHelper.get(
      serviceUrl(`/login_wx_token.php?${query}`),
      forPlayer(useToken),
      forPlayer(() => fail(NO_ANSWER)),
    );
  },

  getUserInfo(token: string, openId: string) {
    const query = `access_token=${encodeURIComponent(token)}&openid=${encodeURIComponent(openId)}`;
    const useAccount: AnswerHandler<UserAnswer> = (ok, answer) => {
      if (!ok || hasFailed(answer)) {
        onUnitedPlatFormLoginFailed('微信userInfo获取失败');
        return;
      }
      onUnitedPlatFormWechatData(answer);
    };
    const noAnswer = forPlayer(() => onUnitedPlatFormLoginFailed(NO_ANSWER));
    HttpHelper.get(`${settings.wechatApi}/sns/userinfo?${query}`, forPlayer(useAccount), noAnswer);
  },
};
