import { field, textBox } from '~/account/fields';
import { prefab } from '~/common/ui/prefab';
import { button, column, popup, row } from '~/common/widget/kit';
import { onClick } from '~/engine/widgets/button';
import { accountLogin } from './accountLogin';

export default prefab(accountLogin, (self) => {
  self.m_accountEditBox = textBox('请输入账号');
  self.m_passwordEditBox = textBox('请输入密码', { isPassword: true });
  return popup(
    { title: '账号登陆', close: onClick(self, 'onClickClose') },
    column(
      { gap: 32 },
      field('账号', self.m_accountEditBox),
      field('密码', self.m_passwordEditBox),
      button('登录', 'green', onClick(self, 'onClickSubmit'), { size: 'large', width: 380 }),
      row(
        { gap: 32, height: 72 },
        button('忘记密码', 'blue', onClick(self, 'onClickforgetPassword'), { size: 'small', width: 250 }),
        button('创建账号', 'blue', onClick(self, 'onClickCreate'), { size: 'small', width: 250 }),
      ),
    ),
  );
});
