import { md5 } from 'js-md5';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { SDKMgr } from '~/common/native/SDKMgr';
import {
  type AnswerHandler,
  type FormAnswer,
  HttpHelper,
  isDone,
  NO_ANSWER,
  serviceUrl,
} from '~/common/net/HttpHelper';
import { type Fields, signed } from '~/common/net/signing';
import { showTips } from '~/common/ui/screens';
import { hosts, session, type UserInfo } from '~/config/state';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { enterHall } from './enterHall';
import { WebPlatformRuntime } from './WebPlatformRuntime';

/** What the platform says to a change of password: type 1 when a lost one is replaced. */
export interface PasswordNotice {
  type: 1 | 2;
  msg?: string;
}

declare module '~/engine/events' {
  interface Events {
    /** The owner of an account is proven, or not. */
    setPassWord: string | undefined;
    errsetPassWord: PasswordNotice;
    NewPassword: PasswordNotice;
    bingPhone: true;
    /** With the platform's code. */
    bindPhoneFailed: -2;
  }
}

/** Where the fields come from that many requests share. */
const sources = {
  machineId: () => SDKMgr.getDeviceId(),
  selfId: () => '1',
  appId: () => session.APP_ID,
  channel: () => session.APP_CHANNEL,
  loginType: () => session.nLoginType,
  pid: () => session.pid,
  ts: () => WebPlatformRuntime.getRequestTime(),
  version: () => SDKMgr.getAppVersion(),
};
const shared = (...names: (keyof typeof sources)[]): Fields =>
  Object.fromEntries(names.map((name) => [name, sources[name]()]));

type Handler<T = unknown> = (answer: FormAnswer & T) => void;

/** The platform's words for the player. A refusal never goes without any. */
export const wordOf = (answer: FormAnswer) =>
  answer.msg || (isDone(answer) ? '' : `操作失败，请稍后重试！错误码:${answer.code ?? '无'}`);

/** Shows them as a tip. A form brings its own way, which also tells it that the request is over. */
export const tell: Handler = (answer) => {
  const word = wordOf(answer);
  if (word) showTips(word);
};

/** Tells an answer once what follows from it has happened: by then a form may be gone. */
const after =
  (act: Handler, told: Handler): Handler =>
  (answer) => {
    act(answer);
    told(answer);
  };

/**
 * Posts a signed form. Without its input it goes out empty, and the platform says what is missing. No answer at all is
 * a refusal with words of our own.
 */
function post<T>(path: string, fields: Fields | '', done: Handler<T>, refused: Handler = tell) {
  HttpHelper.post<FormAnswer & T>(
    serviceUrl(path),
    fields ? signed(fields) : {},
    (ok, answer) => {
      if (ok && isDone(answer)) done(answer);
      else refused(answer);
    },
    () => refused({ msg: NO_ANSWER }),
  );
}

interface LoginAnswer {
  session: string | number;
  pid: number;
  /** "0" when no phone is bound. */
  phone: string | number;
  /** "0" before the real-name check. */
  is_check: string | number;
  account: string | number;
  /** The token for signing in again without a password. */
  loginSign: string | number;
  /** Unix seconds. */
  loginTime: number;
  age: string | number;
  card_no_switch: string | number;
  open_position: string | number;
}

/** Stands for a player whom the platform names by anything but a number. */
const UNKNOWN_PID = 1111111111;

const toWhole = (value: string | number) => Number.parseInt(String(value), 10);

/** Who is let in sees it. */
const tellRefusal: Handler = (answer) => {
  if (!isDone(answer)) tell(answer);
};

/** Signs in; `known` is what the way of doing so tells of the account. */
function signIn(path: string, fields: Fields | '', known: Partial<UserInfo> = {}, told: Handler = tellRefusal) {
  const done: Handler<LoginAnswer> = (answer) => {
    const hasPhone = String(answer.phone) !== '0';
    const isRealName = String(answer.is_check) !== '0';
    const user: Partial<UserInfo> = {
      isRealName,
      phoneNumber: String(answer.phone ?? ''),
      account: String(answer.account ?? ''),
      loginSign: String(answer.loginSign ?? ''),
      loginTime: answer.loginTime,
      isBindPhone: hasPhone,
      age: toWhole(answer.age),
      card_no_switch: toWhole(answer.card_no_switch),
      open_position: toWhole(answer.open_position),
      ...known,
    };
    session.realName = isRealName;
    AccountInfo.bindingInfo = hasPhone;
    if (known.createType) {
      SDKMgr.getSDK('GismSDK')?.createGame(known.createType);
      SDKMgr.getSDK('RangersAppInfo')?.createGame(known.createType);
    }
    const isPid = typeof answer.pid === 'number' && answer.pid > 0;
    enterHall(hosts.FIXED_IP_ADRESS, String(answer.session), isPid ? answer.pid : UNKNOWN_PID, user);
    told(answer);
  };
  post<LoginAnswer>(path, fields, done, (answer) => {
    session.isSecondSignIn = false;
    told(answer);
    bus.fireLater(HallEvent.LOGIN_FAIL);
  });
}

/** The accounts of the web platform. A password leaves the client as its digest only, and is not kept. */
export const WebHttpHelper = {
  /** Signs up a guest. */
  requestVisitorLogin() {
    const fields = shared('machineId', 'selfId', 'appId', 'channel', 'ts', 'version');
    signIn('/register_guest.php', fields, { createType: 'visitor' });
  },

  /** Signs in again with the token of an earlier sign-in. `refused` hears of a clear no, not of silence. */
  requestQuestLogin(pid: number, loginSign: string, refused?: () => void) {
    const fields = { ...shared('machineId', 'selfId'), pid, loginSign, ...shared('ts', 'version') };
    signIn('/login_sign.php', fields, {}, (answer) => {
      tellRefusal(answer);
      if (answer.code !== undefined && !isDone(answer)) refused?.();
    });
  },

  requestPhoneLogin(phone: string, phone_code: string, told?: Handler) {
    const client = shared('machineId', 'selfId', 'loginType', 'ts', 'version');
    signIn('/login.php', phone_code && { phone, phone_code, ...client }, { isBindPhone: true }, told);
  },

  requestAccountLogin(account: string, password: string, told?: Handler) {
    const client = shared('machineId', 'selfId', 'loginType', 'ts', 'version');
    signIn('/login.php', password && { account, pwd: md5(password), ...client }, { isBindPhone: true }, told);
  },

  requestCreateAccount(account: string, password: string, phone: string, phone_code: string, told?: Handler) {
    const client = shared('appId', 'machineId', 'channel', 'selfId', 'ts', 'version');
    const fields = phone_code && { account, pwd: md5(password), phone, phone_code, ...client };
    signIn('/register.php', fields, { isBindPhone: true, createType: 'account' }, told);
  },

  /** Proves who owns an account, so that a new password may be set for it. */
  requestFindpwd(
    account: string,
    real_name: string,
    phone: string,
    phone_code: string,
    card_no: string,
    told: Handler = tell,
  ) {
    post(
      '/forgot_pwd.php',
      phone_code && { account, real_name, phone, phone_code, card_no, ...shared('ts') },
      after(({ msg }) => BindTool.dispatchEvent('setPassWord', msg), told),
      after((answer) => BindTool.dispatchEvent('errsetPassWord', { type: 1, msg: wordOf(answer) }), told),
    );
  },

  /** Sets a new password: with type 1 after that proof, with type 2 by SMS code for who is signed in. */
  requestForgetAccount(
    account: string,
    password: string,
    phone: string,
    phone_code: string,
    type: 1 | 2,
    told: Handler = tell,
  ) {
    const pwd = md5(password);
    const fields: Fields = type === 1 ? { account, pwd } : { pwd, phone, phone_code, ...shared('pid') };
    const done = after(({ msg }) => BindTool.dispatchEvent('NewPassword', { type, msg }), told);
    post('/change_pwd.php', { ...fields, type, ...shared('ts') }, done, told);
  },

  /** Gives a guest an account name and a password. */
  requestBindAccount(account: string, password: string, phone: string, phone_code: string, told: Handler = tell) {
    const pwd = md5(password);
    const fields = phone_code && {
      account,
      pwd,
      confirm_pwd: pwd,
      phone,
      phone_code,
      ...shared('pid', 'ts'),
    };
    const done = after(({ msg }) => {
      Object.assign(session.MyUserInfo, { account, phoneNumber: phone, isBindPhone: true });
      BindTool.dispatchEvent('errsetPassWord', { type: 2, msg });
      BindTool.dispatchEvent('bingPhone', true);
    }, told);
    post('/bind_account.php', fields, done, told);
  },

  requestBindPhone(phone: string, phone_code: string, told: Handler = tell) {
    post(
      '/bind_phone.php',
      phone_code && { phone, phone_code, ...shared('pid', 'ts') },
      after(() => {
        Object.assign(session.MyUserInfo, { phoneNumber: phone, isBindPhone: true });
        BindTool.dispatchEvent('bingPhone', true);
      }, told),
      after(({ code }) => {
        if (String(code) === '-2') BindTool.dispatchEvent('bindPhoneFailed', -2);
      }, told),
    );
  },

  /** Has an SMS code sent: type 1 for binding, 2 for signing in or up, 3 for a password. */
  requestBindphoneSms(phone: string, type: 1 | 2 | 3, told: Handler = tell) {
    const { appid } = WebPlatformRuntime.client;
    const fields = phone && { phone, user_id: AccountInfo.userId, type, appid, ...shared('ts') };
    post('/send_sms.php', fields, told, told);
  },

  /** Has the platform check that the name belongs to the identity card. */
  requestRealName(name: string, card_no: string, done: () => void, refused?: Handler) {
    post('/idcardverify.php', { ...shared('pid'), name, card_no }, done, refused);
  },

  /** Asks what the player may not do before that check. Each `type` of question has its own field in the answer. */
  checkCard(type: number, answered: AnswerHandler<FormAnswer>, noAnswer?: () => void) {
    const fields = signed({ userId: AccountInfo.userId, type });
    HttpHelper.post(serviceUrl('/check_card.php'), fields, answered, noAnswer);
  },
};
