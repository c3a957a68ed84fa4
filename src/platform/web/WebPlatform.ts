import { SIGN_IN_AGAIN } from '~/common/datamodel/hall/AccountInfo';
import { openAddress } from '~/common/native/device';
import { shell } from '~/common/native/shell';
import { type AnswerHandler, HttpHelper, isDone, NO_ANSWER, serviceUrl } from '~/common/net/HttpHelper';
import { type Fields, formBody, getSignedPostBody } from '~/common/net/signing';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { type OnlineConfig, online, session } from '~/config/state';
import { bus } from '~/engine/events';
import { onUnitedPlatFormLoginFailed, onUnitedPlatFormLoginSuccess, quickstartLogin } from './UnitedPlatFormLogin';
import { tell } from './WebHttpHelper';
import { WebPlatformRuntime } from './WebPlatformRuntime';

/** What the answers of the service family carry, each its own part of it. */
interface ServiceData {
  ts?: number;
  sessionID?: string;
  user?: { UserID: number; NickName: string; IsBindMobile: boolean; Tel: string };
  /** One channel's SDK also wants the platform's signature of the order. */
  OrderID?: string | { OrderID: string; Sign: string };
}

interface ServiceAnswer {
  isSuccess?: boolean;
  /** Shown to the player whenever it is there. */
  msg?: string;
  error?: { message?: string };
  data?: ServiceData | null;
}

/** What an answer leads to, behind the words that it has for the player. */
interface Effect {
  /** Told when the answer has no words of its own. */
  word?: string;
  done?(data: ServiceData): void;
  refused?(message?: string): void;
  /** Nobody waits for it: its silence is no news. */
  isQuiet?: boolean;
}

const CODE_SENT = '验证码已经发往您的手机,请查收';

const signIn: Effect = {
  done({ sessionID = '', user }) {
    if (!user) return;
    const { UserID: userID, NickName: nickName, IsBindMobile: isBindMobile, Tel: bindPhoneNumber } = user;
    onUnitedPlatFormLoginSuccess({ userID, nickName, sessionID, isBindMobile, bindPhoneNumber });
    // Other sign-ins tell the time themselves.
    WebPlatform.syncServerTime();
    // This channel's shell knows the player's phone number.
    const phone = shell._PHONE;
    if (session.APP_CHANNEL === 'a_205' && phone) WebPlatform.requestInsertPhone(userID, phone, sessionID);
  },
};
const channelSignIn: Effect = { ...signIn, refused: onUnitedPlatFormLoginFailed };

function send(url: string, body: string, effect: Effect = {}) {
  const fail = (word: string) => {
    if (effect.refused) effect.refused(word);
    else if (!effect.isQuiet) showTips(word);
  };
  const hear: AnswerHandler<ServiceAnswer> = (ok, answer) => {
    if (!ok) {
      fail(answer.msg);
      return;
    }
    const { isSuccess = false, msg, error } = answer;
    const word = msg || (isSuccess ? effect.word : error?.message);
    if (word) showTips(word);
    if (isSuccess) effect.done?.(answer.data ?? {});
    else effect.refused?.(error?.message);
  };
  HttpHelper.postBody(url, body, hear, () => fail(NO_ANSWER));
}

/** A service request says who is asking, and is signed. Without its input it says only that. */
const service = (path: string, fields: Fields | '', effect?: Effect) => {
  const client = { ...WebPlatformRuntime.client, ts: WebPlatformRuntime.getRequestTime() };
  send(serviceUrl(path), getSignedPostBody({ ...(fields || {}), ...client }), effect);
};

const form = (path: string, fields: Fields, effect?: Effect) => send(serviceUrl(path), formBody(fields), effect);

/** Keeps what the platform says of its own service. The channel of the testers is never stopped. */
const keepService: AnswerHandler<OnlineConfig> = (ok, answer) => {
  if (!ok || !isDone(answer) || session.APP_CHANNEL === 'testapk') return;
  Object.assign(online, { isStopService: Number(answer.state) === 1, stopTips: answer.content, serverMsg: answer });
};

/** What a channel's SDK needs to take the payment of an order. */
export type Ordered = (orderID: string, signature: string) => void;

const order = (path: string) => (packageid: number, fee: number, ordered: Ordered) =>
  form(
    path,
    { sessionid: session.SessionId, packageid, fee },
    {
      done({ OrderID: order }) {
        if (typeof order === 'object') ordered(order.OrderID, order.Sign);
        else if (order) ordered(order, '');
      },
    },
  );

/** The web platform beyond its accounts: switches, notices, orders, and the sign-ins of distribution channels. */
export const WebPlatform = {
  init() {
    bus.on(SIGN_IN_AGAIN, quickstartLogin);
    // The player may have set his clock meanwhile.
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

  /** Fetches the text of a notice. */
  requestGongGao(type: number) {
    HttpHelper.post(serviceUrl('/game_news.php'), { type }, (ok, answer) => {
      if (!ok) return;
      if (isDone(answer)) online.GonggaoContent = String(answer.content);
      else tell(answer);
    });
  },

  requestUploadImage(image: string) {
    send(`${settings.httpType}${settings.iconHost}/set_avatar.php`, image);
  },

  requestGiftPackage(userId: number, code: string) {
    form('/gift_package.php', { userId, code }, { word: '礼品码兑换成功' });
  },

  // Accounts of the service family
  requestLoginMerge(username: string, password: string) {
    service('/service/account/loginmerge', password && { username, password }, signIn);
  },
  requestLoginPhone(code: string, username: string, password: string) {
    service('/service/account/phonereg', code && { code, username, password }, signIn);
  },
  requestPhoneRegCheckCode(phone: string) {
    service('/service/account/phoneregsms', phone && { phone }, { word: CODE_SENT });
  },
  requestFindpwdSms(phone: string) {
    service('/service/account/findpwdsms', phone && { phone }, { word: CODE_SENT });
  },
  requestInsertPhone(userID: number, phone: string, sessionid: string) {
    service('/service/account/insertPhone', { userID, phone, sessionid }, { isQuiet: true });
  },

  // Sign-ins with what a distribution channel's SDK says of its player
  requestSoeasyLogin(uid: string, t: string, Sign: string) {
    service('/service/soeasy/login', { uid, t, Sign }, channelSignIn);
  },
  requestQIanTangLogin(token: string) {
    service('/service/qiantang/login', { token }, channelSignIn);
  },
  requestQiDianLogin(user_token: string, mem_id: string) {
    service('/service/qidianyule/login', { user_token, mem_id }, channelSignIn);
  },
  requestTenManLogin(token: string, uid: string) {
    service('/service/tenman/login', { token, uid }, channelSignIn);
  },

  requestQiDianOrderID: order('/mobilepay/qidianyule/submit'),
  requestTenManOrderID: order('/mobilepay/tenman/submit'),
  requestSoeasyOrderID: order('/mobilepay/soeasy/submit'),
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
  alipayOrderRequest(fields: Fields) {
    form('/pay_zfb.php', fields);
  },

  /** Opens the page that takes a payment by itself. */
  requestWebPay(packageid: number) {
    const action = session.APP_CHANNEL === 'a_186' ? '&qtaction=jump' : '';
    const query = `sessionid=${encodeURIComponent(session.SessionId)}&packageid=${packageid}${action}`;
    openAddress(serviceUrl(`/mobilepay/pay/index?${query}`));
  },
};
