import { SIGN_IN_AGAIN } from '~/common/datamodel/hall/AccountInfo';
import { openAddress } from '~/common/native/device';
import { shell } from '~/common/native/shell';
import {
  type AnswerHandler,
  HttpHelper,
  isDone,
  NO_ANSWER,
  SIGN_IN_TIMEOUT,
  serviceUrl,
} from '~/common/net/HttpHelper';
import { type FormFields, formBody, getSignedPostBody } from '~/common/net/signing';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { forPlayer, type OnlineConfig, online, session } from '~/config/state';
import { bus } from '~/engine/events';
import { beginSignIn, shareSignIn } from './enterHall';
import { postCovered } from './postCovered';
import { onUnitedPlatFormLoginFailed, onUnitedPlatFormLoginSuccess, quickstartLogin } from './UnitedPlatFormLogin';
import { pidOf, showMessage, WebHttpHelper } from './WebHttpHelper';
import { WebPlatformRuntime } from './WebPlatformRuntime';

/** The data in answers to "/service" and order requests. Each path fills some of the fields. */
interface ServiceData {
  ts?: number;
  sessionID?: string | number;
  user?: { UserID?: number | string; NickName?: string; IsBindMobile?: Flag; Tel?: string | number };
  /** An object if the channel's SDK needs the platform's signature, too. */
  OrderID?: string | number | { OrderID: string; Sign: string };
}

type Flag = boolean | number | string;
const isOn = (flag: Flag = false) => ['true', '1'].includes(String(flag));

interface ServiceAnswer {
  isSuccess?: Flag;
  /** Shown to the player whenever it is there. */
  msg?: string;
  error?: { message?: string };
  data?: ServiceData | null;
}

/** The results of an answer, beside its message for the player. */
interface Effect {
  /** Shown if a successful answer has no message. */
  word?: string;
  done?(data: ServiceData): void;
  /** Also shows the message. */
  refused?(message?: string): void;
  /** Nobody waits for the answer, so a missing one isn't reported. */
  isQuiet?: boolean;
  /** How long the answer may take. */
  timeout?: number;
}

/** Shown if a refusal has no message. */
const REFUSED = '操作失败，请稍后重试！';
const CODE_SENT = '验证码已经发往您的手机,请查收';

function onSignedIn({ sessionID = '', user }: ServiceData) {
  if (!user) {
    onUnitedPlatFormLoginFailed(REFUSED);
    return;
  }
  const { UserID, NickName: nickName = '', IsBindMobile, Tel = '' } = user;
  const userID = pidOf(UserID);
  const isBindMobile = isOn(IsBindMobile);
  onUnitedPlatFormLoginSuccess({ userID, nickName, sessionID, isBindMobile, bindPhoneNumber: String(Tel) });
  // The answers to other sign-ins contain the time.
  WebPlatform.syncServerTime();
  // The app of this channel knows the player's phone number.
  const phone = shell._PHONE;
  if (session.APP_CHANNEL === 'a_205' && phone) WebPlatform.requestInsertPhone(userID, phone, String(sessionID));
}

function signIn(): Effect {
  const ifLatest = beginSignIn();
  return { done: ifLatest(onSignedIn), refused: ifLatest(onUnitedPlatFormLoginFailed), timeout: SIGN_IN_TIMEOUT };
}

function send(url: string, body: string, effect: Effect = {}, post: typeof HttpHelper.postBody = HttpHelper.postBody) {
  const fail = (word: string) => {
    if (effect.refused) effect.refused(word);
    else if (!effect.isQuiet) showTips(word);
  };
  const useAnswer: AnswerHandler<ServiceAnswer> = (ok, answer) => {
    if (!ok) {
      fail(answer.msg);
      return;
    }
    const { msg, error } = answer;
    const isSuccess = isOn(answer.isSuccess);
    // The general message of a refusal may come with the reason.
    const word = isSuccess ? msg || effect.word : error?.message || msg || (effect.isQuiet ? '' : REFUSED);
    if (!isSuccess && effect.refused) effect.refused(word);
    else if (word) showTips(word);
    if (isSuccess) effect.done?.(answer.data ?? {});
  };
  post(url, body, useAnswer, () => fail(NO_ANSWER), effect.timeout);
}

/** Sends a signed request with the client's data. If the player left something out, only this data is sent. */
const service = (path: string, fields: FormFields | '', effect?: Effect) => {
  const client = { ...WebPlatformRuntime.client, ts: WebPlatformRuntime.getRequestTime() };
  send(serviceUrl(path), getSignedPostBody({ ...(fields || {}), ...client }), effect);
};

/** The effects that wait for the answer to a channel's sign-in, by its form. */
const waiting = new Map<string, Effect[]>();

/** Signs in a player of a distribution channel. Of all who get the answer, only the latest sign-in uses it. */
function signInByChannel(path: string, fields: FormFields) {
  const takeWaiting = shareSignIn(waiting, path + formBody(fields), signIn());
  if (!takeWaiting) return;
  service(path, fields, {
    done: (data) => {
      for (const { done } of takeWaiting()) done?.(data);
    },
    refused: (message) => {
      for (const { refused } of takeWaiting()) refused?.(message);
    },
    timeout: SIGN_IN_TIMEOUT,
  });
}

const form = (path: string, fields: FormFields, effect?: Effect) => send(serviceUrl(path), formBody(fields), effect);

/**
 * Stores whether the service is stopped; for the testers' channel it never is. Only callers outside the game leave out the
 * handler, and get this one.
 */
const keepService: AnswerHandler<OnlineConfig> = (ok, answer) => {
  if (!ok || !isDone(answer) || session.APP_CHANNEL === 'testapk') return;
  Object.assign(online, { isStopService: Number(answer.state) === 1, stopTips: answer.content, serverMsg: answer });
};

/** Called with the order and its signature, which the channel's SDK needs for the payment. */
export type Ordered = (orderID: string, signature: string) => void;

const order = (path: string) => (packageid: number, fee: number, ordered: Ordered) =>
  send(
    serviceUrl(path),
    formBody({ sessionid: session.SessionId, packageid, fee }),
    {
      done: forPlayer(({ OrderID: order }: ServiceData) => {
        if (typeof order === 'object') ordered(order.OrderID, order.Sign);
        else if (order) ordered(String(order), '');
        else showTips(REFUSED);
      }),
    },
    postCovered,
  );

/** The web platform beyond its accounts: switches, notices, orders, and the sign-ins of distribution channels. */
export const WebPlatform = {
  init() {
    bus.on(SIGN_IN_AGAIN, quickstartLogin);
    bus.on('sessionExpired', WebHttpHelper.requestSession);
    // The device's clock may have been changed meanwhile.
    bus.on('onReturn', () => this.syncServerTime());
  },

  syncOnlineConfig(handler = keepService, noAnswer?: () => void) {
    HttpHelper.get(serviceUrl('/onlineconfig.php'), handler, noAnswer);
  },

  syncServerTime() {
    send(serviceUrl('/service/sync/time'), '', {
      isQuiet: true,
      done: ({ ts }) => ts && WebPlatformRuntime.receiveServerTime(ts),
    });
  },

  requestGiftPackage(userId: number, code: string) {
    form('/gift_package.php', { userId, code }, { word: '礼品码兑换成功' });
  },

  requestInsertPhone(userID: number, phone: string, sessionid: string) {
    service('/service/account/insertPhone', { userID, phone, sessionid }, { isQuiet: true });
  },

  // Sign-ins with the data of a distribution channel's SDK
  requestSoeasyLogin(uid: string, t: string, Sign: string) {
    signInByChannel('/service/soeasy/login', { uid, t, Sign });
  },
  requestQIanTangLogin(token: string) {
    signInByChannel('/service/qiantang/login', { token });
  },
  requestQiDianLogin(user_token: string, mem_id: string) {
    signInByChannel('/service/qidianyule/login', { user_token, mem_id });
  },
  requestTenManLogin(token: string, uid: string) {
    signInByChannel('/service/tenman/login', { token, uid });
  },

  requestQiDianOrderID: order('/mobilepay/qidianyule/submit'),
  requestTenManOrderID: order('/mobilepay/tenman/submit'),
  requestSoeasyOrderID: order('/mobilepay/soeasy/submit'),

  /** Opens the web page on which the player pays. */
  requestWebPay(packageid: number) {
    const action = session.APP_CHANNEL === 'a_186' ? '&qtaction=jump' : '';
    const query = `sessionid=${encodeURIComponent(session.SessionId)}&packageid=${packageid}${action}`;
    openAddress(serviceUrl(`/mobilepay/pay/index?${query}`));
  },

  // For callers outside the game: the phone app, host pages and the console

  /** Fetches the text of a notice. */
  requestGongGao(type: number) {
    HttpHelper.post(serviceUrl('/game_news.php'), { type }, (ok, answer) => {
      if (!ok) return;
      if (isDone(answer)) online.GonggaoContent = String(answer.content);
      else showMessage(answer);
    });
  },

  requestUploadImage(image: string) {
    send(`${settings.httpType}${settings.iconHost}/set_avatar.php`, image);
  },

  // Accounts of the "/service" paths
  requestLoginMerge(username: string, password: string) {
    service('/service/account/loginmerge', password && { username, password }, signIn());
  },
  requestLoginPhone(code: string, username: string, password: string) {
    service('/service/account/phonereg', code && { code, username, password }, signIn());
  },
  requestPhoneRegCheckCode(phone: string) {
    service('/service/account/phoneregsms', phone && { phone }, { word: CODE_SENT });
  },
  requestFindpwdSms(phone: string) {
    service('/service/account/findpwdsms', phone && { phone }, { word: CODE_SENT });
  },

  requestWeiXinOrderID(packageid: number) {
    form('/mobilepay/weixin/submit', { sessionid: session.SessionId, packageid });
  },
  requestAlipayOrderID(packageid: number) {
    form('/mobilepay/alipayapp/submit', { sessionid: session.SessionId, packageid });
  },
  requestApplePayPackageOrderID(packageid: number, productid: string, sessionid: string) {
    form('/mobilepay/apple/submitp', { packageid, productid, sessionid });
  },
  requestApplePayFinish(orderid: string, receipt: string) {
    form('/mobilepay/apple/finish', { orderid, receipt });
  },
  alipayOrderRequest(fields: FormFields) {
    form('/pay_zfb.php', fields);
  },
};
