import { button, closeButton, type Field, field, label, type Part, popup, WIDE } from '~/common/widget/kit';
import { type Enamel, TEXT } from '~/common/widget/look';
import type { EditBox } from '~/engine/widgets/editBox';
import type { AccountForm } from './AccountForm';
import { accountRule, passwordRule, phoneRule, type Rule } from './rules';
import { type CodeKind, SEND_CODE, SmsCodeButton } from './SmsCodeButton';

// Parts of forms: their frame, and the lines that several forms have.

interface Frame {
  title: string;
  /** The text on the button that sends the form. */
  submit: string;
  set?: Enamel;
}
/** A form's popup: banner and cards, below them its messages and its one large button. */
export function formPopup(self: AccountForm, { title, submit, set = 'green' }: Frame, ...parts: Part[]) {
  self.m_word = label('', { ...TEXT.icon, size: 30 }, { active: false });
  self.m_submit = button(submit, set, () => self.onClickSubmit(), { size: 'large', width: 400 });
  const close = closeButton(() => self.onClickClose());
  self.closeBtnNode = close.node;
  return popup({ title, width: WIDE, close }, ...parts, self.m_word, self.m_submit);
}

export const accountLine = (self: AccountForm, caption: string) =>
  self.addLine(
    field('hall/icon/user', caption, '6-12个字母加数字', { autocomplete: 'username' }),
    '账号不能为空',
    accountRule,
  );

interface NewPassword {
  caption?: string;
  hint?: string;
  /** Shown if the password is too simple. */
  fault?: string;
  /** The box with the account's name, which it must not repeat. */
  account?: EditBox;
}
/** A new password and, below it, the same once more. */
export function passwordLines(self: AccountForm, words: NewPassword = {}): { password: Field; again: Field } {
  const { caption = '新密码', hint = '6-12个字母加数字', fault = '需由字母+数字组合', account } = words;
  const isSimple = passwordRule(fault);
  const secret = { isPassword: true, autocomplete: 'new-password' } as const;
  const password = field('hall/icon/key', caption, hint, secret);
  const again = field('hall/icon/shield', '确认密码', '请确认密码', secret);
  self.addLine(
    password,
    '密码不能为空',
    (text) => isSimple(text) || (text === account?.text ? '账号密码过于相近' : ''),
  );
  self.addLine(again, '', (text) => (text === password.input.text ? '' : '密码不一致'));
  return { password, again };
}

/** Without the `rule`, only the platform checks the number. */
export const phoneLine = (self: AccountForm, caption = '手机号码', rule: Rule | null = phoneRule) =>
  self.addLine(
    field('hall/icon/handset', caption, '请输入11位手机号', { keyboard: 'tel', maxLength: 11, autocomplete: 'tel' }),
    '手机号不能为空',
    rule,
  );

interface Code {
  kind: CodeKind;
  /** The number to which the code is sent. */
  phone: () => string;
  caption?: string;
  hint?: string;
  missing?: string;
}
/** A line for an SMS code, with the button that requests one. */
export function codeLine(self: AccountForm, { kind, phone, ...words }: Code) {
  const { caption = '验证码', hint = '', missing = '验证码不能为空' } = words;
  const sender = new SmsCodeButton(self, phone, kind);
  const end = button(SEND_CODE, 'blue', () => sender.onClickGetCode(), { size: 'small', width: 258 });
  end.node.addComponent(sender);
  return self.addLine(
    field('hall/icon/sms', caption, hint, { keyboard: 'numeric', maxLength: 6, autocomplete: 'one-time-code', end }),
    missing,
  );
}
