import { codeBox, codeField, field, phoneBox } from '~/account/fields';
import { prefab } from '~/common/ui/prefab';
import { button, column, popup } from '~/common/widget/kit';
import { onClick } from '~/engine/widgets/button';
import { phoneLogin } from './phoneLogin';

export default prefab(phoneLogin, (self) => {
  const phone = phoneBox();
  const code = codeBox();
  self.m_phoneEditBox = phone;
  self.m_codeEditBox = code;
  return popup(
    { title: '手机登录', close: onClick(self, 'onClickClose') },
    column(
      { gap: 32 },
      field('手机号码', phone),
      codeField(code, phone, 2),
      button('登录', 'green', onClick(self, 'onClickSubmit'), { size: 'large', width: 380 }),
    ),
  );
});
