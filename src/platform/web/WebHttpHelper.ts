import { md5 } from 'js-md5';
import { AccountInfo, RC_INVALID_SESSION } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { SDKMgr } from '~/common/native/SDKMgr';
import {
  type AnswerHandler,
  type FormAnswer,
  HttpHelper,
  isDone,
  NO_ANSWER,
  SIGN_IN_TIMEOUT,
  serviceUrl,
} from '~/common/net/HttpHelper';
import { type FormFields, formBody, signed } from '~/common/net/signing';
import { showTips } from '~/common/ui/screens';
import { forPlayer, hasPhone, hosts, session, type UserInfo } from '~/config/state';
import { bus } from '~/engine/events';
import { beginSignIn, changePlayer, enterHall, shareSignIn } from './enterHall';
import { WebPlatformRuntime } from './WebPlatformRuntime';

/** The platform's answer about a password. Type 1: a forgotten one is replaced. Type 2: the signed-in player's own. */
export interface PasswordNotice {
  type: 1 | 2;
  msg?: string;
}

declare module '~/engine/events' {
  interface Events {
    /** The player has proven that an account is his, and may set a new password for it. */
    setPassWord: string | undefined;
    /** Type 1: he has failed to. Type 2 is a success: his own account now has a name and a password. */
    errsetPassWord: PasswordNotice;
    /** The new password is valid. */
    NewPassword: PasswordNotice;
    bingPhone: true;
    /**
     * The platform has replaced a player's token, and may refuse the old one from now on. That one is empty if he has
     * signed in without it.
     */
    tokenRenewed: { old: string; pid: number; token: string };
    /** Carries the platform's code. */
    bindPhoneFailed: -2;
  }
}

/** The values of the fields that many requests share. */
const sources = {
  machineId: () => SDKMgr.getDeviceId(),
  selfId: () => '1',
  appId: () => session.APP_ID,
  channel: () => session.APP_CHANNEL,
  loginType: () => session.MyUserInfo.loginType,
  pid: () => session.MyUserInfo.pid,
  ts: () => WebPlatformRuntime.getRequestTime(),
  version: () => SDKMgr.getAppVersion(),
};
const shared = (...names: (keyof typeof sources)[]): FormFields =>
  Object.fromEntries(names.map((name) => [name, sources[name]()]));

type Handler<T = unknown> = (answer: FormAnswer & T) => void;

/** The platform's message for the player, unless he has seen it. A refusal without one gets a general text. */
export function messageOf(answer: FormAnswer) {
  if (answer.isShown) return '';
  return answer.msg || (isDone(answer) ? '' : `操作失败，请稍后重试！错误码:${answer.code || '无'}`);
}

/** Shows the message as a tip. Forms pass a handler of their own, because they also wait for the end of the request. */
export const showMessage: Handler = (answer) => {
  const word = messageOf(answer);
  if (word) showTips(word);
};

/** Calls `act` before `onAnswer`, which may find that `act` has closed its form. */
const after =
  (act: Handler, onAnswer: Handler): Handler =>
  (answer) => {
    act(answer);
    onAnswer(answer);
  };

/** What the player reads if one of these succeeds and the platform sends no text. */
const SUCCESSES: Record<string, string> = {
  '/send_sms.php': '验证码已发送',
  '/bind_phone.php': '绑定成功',
  '/bind_account.php': '绑定成功',
  '/change_pwd.php': '密码修改成功',
};

/**
 * Posts a signed form. If the player left something out it is posted empty, and the platform answers what is missing. A
 * missing answer counts as a refusal, with a message of our own.
 */
function post<T>(
  path: string,
  fields: FormFields | '',
  done: Handler<T>,
  refused: Handler = showMessage,
  timeout?: number,
) {
  HttpHelper.post<FormAnswer & T>(
    serviceUrl(path),
    fields ? signed(fields) : {},
    (ok, answer) => {
      if (ok && isDone(answer)) done({ ...answer, msg: answer.msg || SUCCESSES[path] });
      else refused(answer);
    },
    () => refused({ msg: NO_ANSWER }),
    timeout,
  );
}

interface LoginAnswer {
  session: string | number;
  pid: string | number;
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

/** The id of a player for whom the platform sends none. */
const UNKNOWN_PID = 1111111111;
export const pidOf = (pid?: string | number) => (Number(pid) > 0 ? Number(pid) : UNKNOWN_PID);

const toWhole = (value: string | number) => Number.parseInt(String(value), 10);

/** Shows refusals only: a successful sign-in is visible anyway. */
const showRefusal: Handler = (answer) => {
  if (!isDone(answer)) showMessage(answer);
};

/** What a way of signing in says about the account. */
interface Known {
  /** Set if it creates the account. */
  createType?: 'visitor' | 'account';
  hasPhone?: true;
}

/** What the answer to a sign-in says about the player. */
const userOf = (answer: LoginAnswer): Partial<UserInfo> => ({
  isRealName: String(answer.is_check) !== '0',
  phoneNumber: String(answer.phone ?? ''),
  account: String(answer.account ?? ''),
  loginSign: String(answer.loginSign ?? ''),
  loginTime: answer.loginTime,
  age: toWhole(answer.age),
  card_no_switch: toWhole(answer.card_no_switch),
  open_position: toWhole(answer.open_position),
});

type SignInHandlers = [done: Handler<LoginAnswer>, refused: Handler];
/** Who waits for the answer to a form. */
const waiting = new Map<string, SignInHandlers[]>();

/** The number of sign-ins posted so far, and of the one that has brought each player's token. */
let posted = 0;
const renewedBy = new Map<number, number>();

/** Posts a sign-in. The new token is stored at once, even if the hall then refuses the player. */
function postSignIn(path: string, fields: FormFields | '', ...handlers: SignInHandlers) {
  const old = fields && String(fields.loginSign ?? '');
  const form = path + formBody({ ...(fields || {}), ts: 0 });
  const takeWaiting = shareSignIn(waiting, form, handlers);
  if (!takeWaiting) return;
  const number = ++posted;
  post<LoginAnswer>(
    path,
    fields,
    (answer) => {
      const all = takeWaiting();
      if (answer.loginSign) keepToken(number, old, answer);
      // Without a new token, the player keeps the old one.
      else answer.loginSign = old;
      for (const [done] of all) done(answer);
    },
    (answer) => {
      for (const [, refused] of takeWaiting()) refused(answer);
    },
    SIGN_IN_TIMEOUT,
  );
}

/** Stores a new token. Without an old one only the id names its player, who may have a newer one by now. */
function keepToken(number: number, old: string, { pid: id, loginSign }: LoginAnswer) {
  const pid = pidOf(id);
  if (!old && (pid === UNKNOWN_PID || number < (renewedBy.get(pid) ?? 0))) return;
  renewedBy.set(pid, number);
  bus.fire('tokenRenewed', { old, pid, token: String(loginSign) });
}

function signIn(
  path: string,
  fields: FormFields | '',
  { createType, hasPhone }: Known = {},
  onAnswer: Handler = showRefusal,
) {
  const ifLatest = beginSignIn();
  const enter = ifLatest((answer: LoginAnswer) => {
    const pid = pidOf(answer.pid);
    changePlayer(pid, () => {
      enterHall(hosts.FIXED_IP_ADRESS, String(answer.session), pid, userOf(answer));
      AccountInfo.bindingInfo = hasPhone ?? String(answer.phone) !== '0';
    });
  });
  const done: Handler<LoginAnswer> = (answer) => {
    if (createType) {
      SDKMgr.getSDK('GismSDK')?.createGame(createType);
      SDKMgr.getSDK('RangersAppInfo')?.createGame(createType);
    }
    enter(answer);
    onAnswer(answer);
  };
  const fail = (answer: FormAnswer) => {
    // The hall has refused the session, and the platform a new one: the player must sign in himself.
    const isOver = session.isSecondSignIn && answer.code !== undefined;
    session.isSecondSignIn = false;
    onAnswer(answer);
    if (isOver) AccountInfo.setLoginResult(RC_INVALID_SESSION);
    else bus.fireLater(HallEvent.LOGIN_FAIL);
  };
  // The form may still be open, but the player has given this account up.
  const forget: Handler = (answer) => onAnswer({ ...answer, isShown: true });
  postSignIn(path, fields, done, ifLatest(fail, forget));
}

/** The fields that sign in with a token. */
const tokenFields = (pid: number, loginSign: string): FormFields => ({
  ...shared('machineId', 'selfId'),
  pid,
  loginSign,
  ...shared('ts', 'version'),
});

/** Gets a new session and token for the signed-in player. He stays connected to the hall. */
function renewSession(done: (user: Partial<UserInfo>) => void, refused: Handler) {
  const { MyUserInfo } = session;
  postSignIn(
    '/login_sign.php',
    tokenFields(MyUserInfo.pid, MyUserInfo.loginSign),
    forPlayer((answer: LoginAnswer) => {
      const user = userOf(answer);
      // The platform may know only the newest session.
      session.SessionId = String(answer.session);
      Object.assign(MyUserInfo, user);
      // An earlier form may have succeeded without an answer. This event lets all screens look again.
      AccountInfo.setBindingInfo(AccountInfo.bindingInfo || hasPhone(MyUserInfo));
      done(user);
    }),
    refused,
  );
}

/** The player whose last binding got no answer: the platform may have made it all the same. */
let unsure: UserInfo | undefined;

/**
 * Binds something to the signed-in account. After a lost answer the platform is first asked what the account has by now:
 * it would refuse what is already bound.
 */
function bind(path: string, fields: FormFields | '', known: Partial<UserInfo>, done: Handler, refused: Handler) {
  const { MyUserInfo } = session;
  const request = () => {
    unsure = undefined;
    post(path, fields, done, (answer) => {
      if (answer.code === undefined) unsure = MyUserInfo;
      refused(answer);
    });
  };
  if (unsure !== MyUserInfo) {
    request();
    return;
  }
  renewSession(
    (user) => {
      if (Object.entries(known).every(([field, value]) => user[field as keyof UserInfo] === value))
        done({ code: 0, msg: SUCCESSES[path] });
      else request();
    },
    // Some players have no token to ask with.
    (answer) => (answer.code === undefined ? refused(answer) : request()),
  );
}

/** The accounts of the web platform. Passwords are sent as digests only, and never stored. */
export const WebHttpHelper = {
  /** Gets a new session. Without an answer of the platform, `onAnswer` isn't called. */
  requestSession(onAnswer: (isRenewed: boolean) => void) {
    renewSession(
      () => onAnswer(true),
      forPlayer(({ code }: FormAnswer) => code !== undefined && onAnswer(false)),
    );
  },

  /** Signs up a guest. */
  requestVisitorLogin() {
    const fields = shared('machineId', 'selfId', 'appId', 'channel', 'ts', 'version');
    signIn('/register_guest.php', fields, { createType: 'visitor' });
  },

  /**
   * Signs in again with the token of an earlier sign-in. `refused` is called after a refusal, but not if no answer
   * comes.
   */
  requestQuestLogin(pid: number, loginSign: string, refused?: () => void) {
    signIn('/login_sign.php', tokenFields(pid, loginSign), {}, (answer) => {
      showRefusal(answer);
      if (answer.code !== undefined && !isDone(answer) && !answer.isShown) refused?.();
    });
  },

  requestPhoneLogin(phone: string, phone_code: string, onAnswer?: Handler) {
    const client = shared('machineId', 'selfId', 'loginType', 'ts', 'version');
    signIn('/login.php', phone_code && { phone, phone_code, ...client }, { hasPhone: true }, onAnswer);
  },

  requestAccountLogin(account: string, password: string, onAnswer?: Handler) {
    const client = shared('machineId', 'selfId', 'loginType', 'ts', 'version');
    signIn('/login.php', password && { account, pwd: md5(password), ...client }, { hasPhone: true }, onAnswer);
  },

  requestCreateAccount(account: string, password: string, phone: string, phone_code: string, onAnswer?: Handler) {
    const client = shared('appId', 'machineId', 'channel', 'selfId', 'ts', 'version');
    const fields = phone_code && { account, pwd: md5(password), phone, phone_code, ...client };
    signIn('/register.php', fields, { hasPhone: true, createType: 'account' }, onAnswer);
  },

  /** Checks that an account belongs to the player, so that he may set a new password for it. */
  requestFindpwd(
    account: string,
    real_name: string,
    phone: string,
    phone_code: string,
    card_no: string,
    onAnswer: Handler = showMessage,
  ) {
    post(
      '/forgot_pwd.php',
      phone_code && { account, real_name, phone, phone_code, card_no, ...shared('ts') },
      after(({ msg }) => bus.fire('setPassWord', msg), onAnswer),
      (answer) => {
        // Without a code, the platform hasn't answered at all.
        const isShown = answer.code !== undefined;
        if (isShown) bus.fire('errsetPassWord', { type: 1, msg: messageOf(answer) });
        onAnswer({ ...answer, isShown });
      },
    );
  },

  /** Sets a new password: with type 1 after that check, with type 2 by SMS code for the signed-in player. */
  requestForgetAccount(
    account: string,
    password: string,
    phone: string,
    phone_code: string,
    type: 1 | 2,
    onAnswer: Handler = showMessage,
  ) {
    const pwd = md5(password);
    const fields: FormFields = type === 1 ? { account, pwd } : { pwd, phone, phone_code, ...shared('pid') };
    const done = after(({ msg }) => bus.fire('NewPassword', { type, msg }), onAnswer);
    post('/change_pwd.php', { ...fields, type, ...shared('ts') }, done, onAnswer);
  },

  /** Gives a guest an account name and a password. */
  requestBindAccount(
    account: string,
    password: string,
    phone: string,
    phone_code: string,
    onAnswer: Handler = showMessage,
  ) {
    const pwd = md5(password);
    const fields = phone_code && {
      account,
      pwd,
      confirm_pwd: pwd,
      phone,
      phone_code,
      ...shared('pid', 'ts'),
    };
    const done = forPlayer(({ msg }: FormAnswer) => {
      Object.assign(session.MyUserInfo, { account, phoneNumber: phone });
      AccountInfo.bindingInfo = true;
      bus.fire('errsetPassWord', { type: 2, msg });
      bus.fire('bingPhone', true);
    });
    bind('/bind_account.php', fields, { account }, after(done, onAnswer), onAnswer);
  },

  requestBindPhone(phone: string, phone_code: string, onAnswer: Handler = showMessage) {
    const done = forPlayer(() => {
      session.MyUserInfo.phoneNumber = phone;
      AccountInfo.bindingInfo = true;
      bus.fire('bingPhone', true);
    });
    bind(
      '/bind_phone.php',
      phone_code && { phone, phone_code, ...shared('pid', 'ts') },
      { phoneNumber: phone },
      after(done, onAnswer),
      (answer) => {
        const isShown = String(answer.code) === '-2';
        if (isShown) bus.fire('bindPhoneFailed', -2);
        onAnswer({ ...answer, isShown });
      },
    );
  },

  /** Requests an SMS code: type 1 for binding, 2 for signing in or up, 3 for a password. */
  requestBindphoneSms(phone: string, type: 1 | 2 | 3, onAnswer: Handler = showMessage) {
    const { appid } = WebPlatformRuntime.client;
    const fields = phone && { phone, user_id: AccountInfo.userId, type, appid, ...shared('ts') };
    post('/send_sms.php', fields, onAnswer, onAnswer);
  },

  /** Lets the platform check that the name belongs to the identity card. */
  requestRealName(name: string, card_no: string, done: () => void, refused: Handler = showMessage) {
    const fields = { ...shared('pid'), name, card_no };
    bind('/idcardverify.php', fields, { isRealName: true }, forPlayer(done), refused);
  },

  /** Asks whether the player needs that check for something. Each `type` has its own field in the answer. */
  checkCard(type: number, answered: AnswerHandler<FormAnswer>, noAnswer?: () => void) {
    const fields = signed({ userId: AccountInfo.userId, type });
    HttpHelper.post(serviceUrl('/check_card.php'), fields, answered, noAnswer);
  },
};
