/*
 * Builds the form in which a player sets an account name and password and verifies a phone. The
 * boxes made here go into the fields that bindAccount reads when it starts and sends.
 */
import { prefab } from '~/common/ui/prefab';
import { banner, cardOf, headline, label, numbered } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { accountLine, codeLine, formPopup, passwordLines, phoneLine } from '../form/lines';
import { bindAccount } from './bindAccount';

const NOTE = '您的账号还没进行绑定，存在一定安全风险，\n绑定后才可使用“账号登录”和“修改密码”功能';

export default prefab(bindAccount, (self) => {
  const account = accountLine(self, '填写账号');
  self.m_account = account.input;
  const { password, again } = passwordLines(self, {
    caption: '输入密码',
    hint: '密码必须是字母,数字,标点符号,特殊字符',
    fault: '密码格式错误',
    account: account.input,
  });
  self.m_password = password.input;
  const phone = phoneLine(self);
  self.m_phone = phone.input;
  // Hidden until start() shows either this label or the box. Sending skips a line whose box is
  // hidden, so the empty phone box then blocks nothing.
  self.m_phoneNumber = label('', TEXT.body, { active: false });
  phone.addChild(self.m_phoneNumber.node);
  // Asked at each tap, since start() decides only later which number counts.
  const code = codeLine(self, { kind: 1, phone: () => self.phone });
  self.m_code = code.input;
  return formPopup(
    self,
    { title: '绑定账号', submit: '立即绑定' },
    banner('blue', 'account', '换了手机也能登录', headline('账号随身带')),
    label(NOTE, { ...TEXT.icon, size: 30, color: 0xfff3b0, align: 'center' }),
    cardOf('violet', {}, numbered(1, '设置账号密码'), account, password, again),
    cardOf('violet', {}, numbered(2, '验证手机'), phone, code),
  );
});
