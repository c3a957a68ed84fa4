/*
 * Builds the form for binding a phone, with a banner that shows the reward. Both boxes go into the
 * fields from which bindPhoneLayer sends.
 */
import { prefab } from '~/common/ui/prefab';
import { amount, banner, cardOf, label } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { codeLine, formPopup, phoneLine } from '../form/lines';
import { bindPhoneLayer } from './bindPhoneLayer';

export default prefab(
  bindPhoneLayer,
  (self) => {
    // With null as its rule the line only has to be filled: 10 digits could be submitted, but the
    // code button would still refuse them through codeFault.
    const phone = phoneLine(self, '手机号:', null);
    self.m_phoneEditBox = phone.input;
    const code = codeLine(self, {
      kind: 1,
      phone: () => phone.input.text,
      caption: '验证码:',
      hint: '请输入验证码',
      missing: '验证码不能为空',
    });
    self.m_codeEditBox = code.input;
    return formPopup(
      self,
      { title: '绑定手机', submit: '立即绑定' },
      banner('green', 'phone', '完成绑定即可获得', amount('hall/goods/1001', 'x 50000', 80)),
      cardOf('violet', {}, label('为了您的账号安全，请及时绑定手机号', onEnamel(32, 'violet', 0xfff3b0)), phone, code),
    );
  },
  (form) => {
    form.m_phoneEditBox.text = '13800135566';
    form.say('验证码已发送，请注意查收', true);
  },
);
