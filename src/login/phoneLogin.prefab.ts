/*
 * Builds the phone login form and gives the component both inputs, which its `send` reads.
 */
import { codeLine, formPopup, phoneLine } from '~/account/form/lines';
import { prefab } from '~/common/ui/prefab';
import { banner, cardOf, headline } from '~/common/widget/kit';
import { phoneLogin } from './phoneLogin';

export default prefab(phoneLogin, (self) => {
  const phone = phoneLine(self, '手机号码', null);
  self.m_phoneEditBox = phone.input;
  // `phone` is a function because the number is still empty while the form is being built.
  const code = codeLine(self, { kind: 2, phone: () => phone.input.text });
  self.m_codeEditBox = code.input;
  return formPopup(
    self,
    { title: '手机登录', submit: '登录' },
    banner('green', 'phone', '不用记密码', headline('一码就起飞')),
    cardOf('violet', {}, phone, code),
  );
});
