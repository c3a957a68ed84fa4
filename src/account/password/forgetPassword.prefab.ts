/*
 * Builds the form for the first step to a new password and gives its inputs to the component,
 * whose `send` reads them on submit. The lines are created in the order in which the card shows
 * them.
 */
import { prefab } from '~/common/ui/prefab';
import { cardOf, field } from '~/common/widget/kit';
import { accountLine, codeLine, formPopup, phoneLine } from '../form/lines';
import { cardRule, realNameRule } from '../form/rules';
import { forgetPassword } from './forgetPassword';
import { recoveryBanner } from './recoveryBanner';

const IDENTITY = 'hall/new_Hall/anniu_shimingrenzheng';

export default prefab(forgetPassword, (self) => {
  const account = accountLine(self, '账号');
  self.m_account = account.input;
  const name = self.addLine(
    field('hall/icon/name-tag', '真实姓名', '请输入真实姓名'),
    '真实姓名不能为空',
    realNameRule,
  );
  self.m_name = name.input;
  const card = self.addLine(
    field(IDENTITY, '身份证号', '请输入身份证号码', { maxLength: 18 }),
    '身份证号码不能为空',
    cardRule,
  );
  self.m_card = card.input;
  const phone = phoneLine(self);
  self.m_phone = phone.input;
  // The phone number is passed as a function, so that it is read when it is needed. A plain
  // `phone.input.text` would be the text at the time of building, before the player has typed
  // anything.
  const code = codeLine(self, { kind: 3, phone: () => phone.input.text });
  self.m_code = code.input;
  return formPopup(
    self,
    { title: '忘记密码', submit: '下一步' },
    recoveryBanner(0),
    cardOf('violet', {}, account, name, card, phone, code),
  );
});
