/*
 * Builds the form to sign in with an account and a password. Each line is registered with addLine,
 * together with the message for an empty one, and its input is kept so that the form can read the
 * text when it sends.
 */
import { formPopup } from '~/account/form/lines';
import { prefab } from '~/common/ui/prefab';
import { banner, button, cardOf, field, headline, row } from '~/common/widget/kit';
import { accountLogin } from './accountLogin';

export default prefab(accountLogin, (self) => {
  const account = self.addLine(
    field('hall/icon/user', '账号', '请输入账号', { autocomplete: 'username' }),
    '账号不能为空',
  );
  self.m_accountEditBox = account.input;
  // The autocomplete values let a browser's password manager fill in both lines.
  const password = self.addLine(
    field('hall/icon/key', '密码', '请输入密码', { isPassword: true, autocomplete: 'current-password' }),
    '密码不能为空',
  );
  self.m_passwordEditBox = password.input;
  return formPopup(
    self,
    { title: '账号登录', submit: '登录' },
    banner('blue', 'account', '欢迎回来，机长', headline('继续起飞')),
    cardOf('violet', {}, account, password),
    row(
      { gap: 32 },
      button('忘记密码', 'blue', () => self.onClickforgetPassword(), { size: 'small', width: 250 }),
      button('创建账号', 'blue', () => self.onClickCreate(), { size: 'small', width: 250 }),
    ),
  );
});
