/*
 * Each handler here proves who the player is, by password, SMS code, stored token, WeChat or
 * channel fields, then finds or creates him and passes him to one of two welcome functions. These
 * call `admit`, so a session exists only after the proof has succeeded. Most ".php" paths take
 * signed forms, while "/service" paths take signed Base64 and answer with `isSuccess`. The WeChat
 * path has no signature: it relies on an earlier authorisation for the same openid and address.
 */
import { md5 } from 'js-md5';
import { ADULT } from '~/common/ui/minors';
import {
  acceptToken,
  accountOf,
  admit,
  byName,
  byOutside,
  byPhone,
  create,
  hashSecret,
  matchesHash,
} from '../core/accounts';
import { type Player, world } from '../core/players';
import { seconds } from '../core/time';
import type { Page } from '../core/web';
import { deny, grant, refuse, service, signedForm } from './replies';
import { FOR_PASSWORD, sendCode, TO_SIGN_IN, takeCode, WRONG_CODE } from './smsCodes';
import { knownToWechat } from './wechat';

const WRONG_PASSWORD = '账号或密码错误';
const TAKEN = '账号或手机号已被使用';

/** The answer to every sign-in with a form. */
function welcome(player: Player, from: string) {
  const { session, token } = admit(player, from);
  const { name, phone, isRealName, age } = accountOf(player);
  // Both conditions count: a player with a verified name who is younger than `ADULT` gets
  // `is_check` '1', but still 2 and 1 in the last two fields.
  const isCleared = isRealName && age >= ADULT;
  return {
    code: 0,
    msg: '',
    session,
    pid: player.pid,
    phone: phone || '0',
    is_check: isRealName ? '1' : '0',
    account: name,
    loginSign: token,
    loginTime: seconds(),
    age: String(age),
    // If not cleared, these two values make the client verify the name and check the age before it goes on.
    card_no_switch: isCleared ? 1 : 2,
    open_position: isCleared ? 0 : 1,
  };
}

/** The same answer for the paths below "/service". */
function welcomeToService(player: Player, from: string) {
  const { phone } = accountOf(player);
  // Unlike the form answer, this one carries no token, only the session.
  return grant({
    sessionID: admit(player, from).session,
    user: { UserID: player.pid, NickName: player.nickName, IsBindMobile: phone !== '', Tel: phone },
  });
}

/**
 * An unknown name and a wrong password both give undefined, so callers answer them alike. `pwd`
 * must have the form that was hashed at registration: "/service" handlers apply md5 first, form
 * handlers pass it as received.
 */
function byPassword(name: string, pwd: string) {
  const player = byName(name);
  return player && matchesHash(pwd, accountOf(player).password) ? player : undefined;
}

/** The sign-in of a distribution channel. The same values of these fields always mean the same player. */
const channel = (name: string, ...proof: string[]) =>
  service((fields, from) => {
    const values = proof.map((field) => fields[field]);
    // With uid 7 and token abc, the channel tenman looks up "tenman 7 abc". Changing the name or
    // the order of the fields would change the key of returning players.
    return values.every(Boolean) ? welcomeToService(byOutside([name, ...values].join(' ')), from) : deny('登录失败');
  });

const smsFor = (kind: number) => service(({ phone }) => (sendCode(phone, kind) ? grant() : deny('请输入正确的手机号')));

export const signIns: Record<string, Page> = {
  '/register_guest.php': signedForm((_, from) => welcome(create(), from)),

  '/login_sign.php': signedForm(({ pid, loginSign }, from) => {
    const player = world.byPid(Number(pid));
    return player && acceptToken(player, loginSign) ? welcome(player, from) : refuse('登录已失效，请重新登录');
  }),

  '/login.php': signedForm(({ account, pwd, phone, phone_code }, from) => {
    if (!phone) {
      const player = byPassword(account, pwd);
      return player ? welcome(player, from) : refuse(WRONG_PASSWORD);
    }
    // A phone number takes precedence over account and password. If it is unknown, a correct code
    // creates an account for it.
    if (!takeCode(phone, TO_SIGN_IN, phone_code)) return refuse(WRONG_CODE);
    return welcome(byPhone(phone) ?? create({ phone }), from);
  }),

  '/register.php': signedForm(({ account, pwd, phone, phone_code }, from) => {
    if (!account || !pwd) return refuse('请填写完整');
    if (byName(account) || byPhone(phone)) return refuse(TAKEN);
    // Comes last because a correct code is used up: after a refusal for a taken name, the player
    // can still use it.
    if (!takeCode(phone, TO_SIGN_IN, phone_code)) return refuse(WRONG_CODE);
    return welcome(create({ name: account, password: hashSecret(pwd), phone }), from);
  }),

  '/login_wx.php': ({ form: { openid }, from }) =>
    knownToWechat(openid, from) ? welcome(byOutside(`wechat ${openid}`), from) : refuse('微信授权已失效'),

  '/service/account/loginmerge': service(({ username, password }, from) => {
    const player = byPassword(username, md5(password));
    return player ? welcomeToService(player, from) : deny(WRONG_PASSWORD);
  }),
  '/service/account/phonereg': service(({ username: phone, password, code }, from) => {
    if (!password) return deny('请填写完整');
    if (byPhone(phone)) return deny(TAKEN);
    if (!takeCode(phone, TO_SIGN_IN, code)) return deny(WRONG_CODE);
    // The number also becomes the account name, so "loginmerge" finds it as `username`.
    return welcomeToService(create({ name: phone, password: hashSecret(md5(password)), phone }), from);
  }),
  '/service/account/phoneregsms': smsFor(TO_SIGN_IN),
  '/service/account/findpwdsms': smsFor(FOR_PASSWORD),

  '/service/soeasy/login': channel('soeasy', 'uid', 't', 'Sign'),
  '/service/qiantang/login': channel('qiantang', 'token'),
  '/service/qidianyule/login': channel('qidian', 'mem_id', 'user_token'),
  '/service/tenman/login': channel('tenman', 'uid', 'token'),
};
