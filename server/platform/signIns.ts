import { md5 } from 'js-md5';
import { type Player, world } from '../core/players';
import { seconds } from '../core/time';
import type { Page } from '../core/web';
import { accountOf, admit, byName, byOutside, byPhone, create, holdsToken, isSealed, seal } from './accounts';
import { deny, grant, refuse, service, signedForm } from './replies';
import { FOR_PASSWORD, sendCode, TO_SIGN_IN, takeCode } from './smsCodes';
import { knownToWechat } from './wechat';

const WRONG_CODE = '验证码错误或已过期';
const WRONG_PASSWORD = '账号或密码错误';
const TAKEN = '账号或手机号已被使用';

/** What every sign-in by a form answers. */
function welcome(player: Player) {
  const { session, token } = admit(player);
  const { name, phone, isRealName, age } = accountOf(player);
  return {
    code: 0,
    msg: '',
    session,
    pid: player.userId,
    phone: phone || '0',
    is_check: isRealName ? '1' : '0',
    account: name,
    loginSign: token,
    loginTime: seconds(),
    age: String(age),
    card_no_switch: isRealName ? 1 : 2,
    open_position: 0,
  };
}

/** The same for the service family. */
function welcomeToService(player: Player) {
  const { phone } = accountOf(player);
  return grant({
    sessionID: admit(player).session,
    user: { UserID: player.userId, NickName: player.nickName, IsBindMobile: phone !== '', Tel: phone },
  });
}

function byPassword(name: string, pwd: string) {
  const player = byName(name);
  return player && isSealed(pwd, accountOf(player).password) ? player : undefined;
}

/** Whoever shows the same proof of his channel is the same player. */
const channel = (name: string, ...proof: string[]) =>
  service((fields) => {
    const values = proof.map((field) => fields[field]);
    return values.every(Boolean) ? welcomeToService(byOutside([name, ...values].join(' '))) : deny('登录失败');
  });

const smsFor = (kind: number) => service(({ phone }) => (sendCode(phone, kind) ? grant() : deny('请输入正确的手机号')));

export const signIns: Record<string, Page> = {
  '/register_guest.php': signedForm(() => welcome(create())),

  '/login_sign.php': signedForm(({ pid, loginSign }) => {
    const player = world.players.get(Number(pid));
    return player && holdsToken(player, loginSign) ? welcome(player) : refuse('登录已失效，请重新登录');
  }),

  '/login.php': signedForm(({ account, pwd, phone, phone_code }) => {
    if (!phone) {
      const player = byPassword(account, pwd);
      return player ? welcome(player) : refuse(WRONG_PASSWORD);
    }
    if (!takeCode(phone, TO_SIGN_IN, phone_code)) return refuse(WRONG_CODE);
    return welcome(byPhone(phone) ?? create({ phone }));
  }),

  '/register.php': signedForm(({ account, pwd, phone, phone_code }) => {
    if (!account || !pwd) return refuse('请填写完整');
    if (byName(account) || byPhone(phone)) return refuse(TAKEN);
    if (!takeCode(phone, TO_SIGN_IN, phone_code)) return refuse(WRONG_CODE);
    return welcome(create({ name: account, password: seal(pwd), phone }));
  }),

  '/login_wx.php': ({ form: { openid }, from }) =>
    knownToWechat(openid, from) ? welcome(byOutside(`wechat ${openid}`)) : refuse('微信授权已失效'),

  '/service/account/loginmerge': service(({ username, password }) => {
    const player = byPassword(username, md5(password));
    return player ? welcomeToService(player) : deny(WRONG_PASSWORD);
  }),
  '/service/account/phonereg': service(({ username: phone, password, code }) => {
    if (!password) return deny('请填写完整');
    if (byPhone(phone)) return deny(TAKEN);
    if (!takeCode(phone, TO_SIGN_IN, code)) return deny(WRONG_CODE);
    return welcomeToService(create({ name: phone, password: seal(md5(password)), phone }));
  }),
  '/service/account/phoneregsms': smsFor(TO_SIGN_IN),
  '/service/account/findpwdsms': smsFor(FOR_PASSWORD),

  '/service/soeasy/login': channel('soeasy', 'uid', 't', 'Sign'),
  '/service/qiantang/login': channel('qiantang', 'token'),
  '/service/qidianyule/login': channel('qidian', 'mem_id', 'user_token'),
  '/service/tenman/login': channel('tenman', 'uid', 'token'),
};
