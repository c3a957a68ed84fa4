/*
 * Builds the form for a new password, confirmed by an SMS code. changePassword sends what its
 * three boxes hold; the repeated password is only compared here.
 */
import { prefab } from '~/common/ui/prefab';
import { banner, cardOf, headline, numbered } from '~/common/widget/kit';
import { codeLine, formPopup, passwordLines, phoneLine } from '../form/lines';
import { changePassword } from './changePassword';

export default prefab(
  changePassword,
  (self) => {
    const { password, again } = passwordLines(self);
    self.m_password = password.input;
    const phone = phoneLine(self);
    self.m_phone = phone.input;
    const code = codeLine(self, { kind: 3, phone: () => phone.input.text });
    self.m_code = code.input;
    return formPopup(
      self,
      { title: '修改密码', submit: '确认修改' },
      banner('violet', 'password', '常换密码 盗号无门', headline('账号更安全')),
      cardOf('violet', {}, numbered(1, '设置新密码'), password, again),
      cardOf('violet', {}, numbered(2, '验证手机'), phone, code),
    );
  },
  (form) => {
    form.m_password.text = 'skyhigh88';
    // Stops at the empty phone line: the repeat may be empty, as its missing text is '', and the
    // comparison of passwords isn't reached.
    form.onClickSubmit();
  },
);
