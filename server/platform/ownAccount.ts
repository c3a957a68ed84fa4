import { CMD_HALL } from '~/common/define/CMD_HALL';
import { accountOf, byName, byPhone, hashSecret, matchesHash, playerHere } from '../core/accounts';
import { push } from '../core/answers';
import { claim } from '../core/claims';
import { type Player, world } from '../core/players';
import { seconds } from '../core/time';
import type { Page } from '../core/web';
import { accept, deny, grant, NOT_SIGNED_IN, ownForm, refuse, service, signedForm } from './replies';
import { FOR_PASSWORD, sendCode, TO_BIND, takeCode, WRONG_CODE } from './smsCodes';

/** Seconds in which the password can be changed after the player has proved his identity. */
const RECOVERY = 5 * 60;
const recoveries = new WeakMap<Player, { from: string; until: number }>();

/** The age in years, from an identity card's number; `undefined` for an invalid number. */
function ageOf(card: string): number | undefined {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dXx]$/.exec(card) ?? [];
  const birth = new Date(Number(year), Number(month) - 1, Number(day));
  if (birth.getMonth() !== Number(month) - 1) return undefined;
  const now = new Date(seconds() * 1000);
  const hadBirthday = now.getMonth() * 31 + now.getDate() >= birth.getMonth() * 31 + birth.getDate();
  return now.getFullYear() - birth.getFullYear() - Number(!hadBirthday);
}

const identity = (name: string, card: string) => `${name} ${card.toUpperCase()}`;

/** Sets the phone number. The first one gives coins. */
function bindPhone(player: Player, phone: string) {
  accountOf(player).phone = phone;
  claim(player, 'phone', '1001:50000');
  push(player, CMD_HALL.SETBINDINGINFO, { code: 1 });
}

/** How a player changes his own account. */
export const ownAccount: Record<string, Page> = {
  '/send_sms.php': signedForm(({ phone, type }) =>
    sendCode(phone, Number(type)) ? accept('验证码已发送') : refuse('请输入正确的手机号'),
  ),

  '/bind_phone.php': ownForm((player, { phone, phone_code }) => {
    if (byPhone(phone)) return refuse('该手机号已绑定其他账号', -2);
    if (!takeCode(phone, TO_BIND, phone_code)) return refuse(WRONG_CODE);
    bindPhone(player, phone);
    return accept('绑定成功');
  }),

  '/bind_account.php': ownForm((player, { account, pwd, confirm_pwd, phone, phone_code }) => {
    if (!account || !pwd || pwd !== confirm_pwd) return refuse('请填写完整');
    if (byName(account) || accountOf(player).name) return refuse('账号已被使用');
    if ((byPhone(phone) ?? player) !== player) return refuse('该手机号已绑定其他账号');
    if (!takeCode(phone, TO_BIND, phone_code)) return refuse(WRONG_CODE);
    Object.assign(accountOf(player), { name: account, password: hashSecret(pwd) });
    bindPhone(player, phone);
    return accept('绑定成功');
  }),

  '/forgot_pwd.php': signedForm(({ account, real_name, phone, phone_code, card_no }, from) => {
    const player = byName(account);
    const known = player && accountOf(player);
    // Who signed in as a guest first may never have given his name and number: then the phone alone proves who he is.
    const isOwner =
      known?.phone === phone && (!known.identity || matchesHash(identity(real_name, card_no), known.identity));
    if (!player || !isOwner || !takeCode(phone, FOR_PASSWORD, phone_code)) return refuse('信息不符，请联系客服');
    recoveries.set(player, { from, until: seconds() + RECOVERY });
    return accept('验证成功');
  }),

  /** Type 1 needs a recent proof of identity from the same client. Type 2 needs a code sent to the player's phone. */
  '/change_pwd.php': signedForm(({ type, account, pwd, pid, phone, phone_code }, from) => {
    const player = type === '1' ? byName(account) : playerHere({ pid }, from);
    if (!player || !pwd) return refuse(NOT_SIGNED_IN);
    if (type === '1') {
      const recovery = recoveries.get(player);
      if (recovery?.from !== from || recovery.until < seconds()) return refuse('请重新验证身份');
      recoveries.delete(player);
    } else if (accountOf(player).phone !== phone || !takeCode(phone, FOR_PASSWORD, phone_code)) {
      return refuse(WRONG_CODE);
    }
    accountOf(player).password = hashSecret(pwd);
    return accept('密码修改成功');
  }),

  '/idcardverify.php': ownForm((player, { name, card_no }) => {
    const age = ageOf(card_no);
    if (!name || age === undefined) return refuse('姓名或身份证号有误');
    Object.assign(accountOf(player), { isRealName: true, age, identity: hashSecret(identity(name, card_no)) });
    const reward = { gold: 50_000, gift: 100, itemList: '1202:3' };
    if (claim(player, 'real name', `1001:${reward.gold}|1002:${reward.gift}|${reward.itemList}`).code === 0) {
      push(player, CMD_HALL.REAL_NAME_GIFT, reward);
    }
    return accept('认证成功');
  }),

  /** Whether the player must verify his name first. Each type of check has its own field in the answer. */
  '/check_card.php': ownForm((player, { type }) => {
    const isMissing = Number(!accountOf(player).isRealName);
    const checks: Record<string, object> = {
      1: { card_no_switch: isMissing ? 2 : 1 },
      2: { is_vip_card: isMissing },
      3: { is_pay_card: isMissing },
      4: { is_exchange_card: isMissing, exchange: 1 },
      5: { exchange: 1 },
    };
    return { ...accept(), ...checks[type] };
  }),

  '/service/account/insertPhone': service(({ sessionid, phone }) => {
    const player = world.playerOf(sessionid);
    if (!player || byPhone(phone)) return deny('绑定失败');
    bindPhone(player, phone);
    return grant();
  }),
  '/set_avatar.php': () => grant(),
};
