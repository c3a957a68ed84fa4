/*
 * Builds the form for a new account in two numbered cards, with the agreement's toggle below them.
 * The component reads the inputs when it sends the request, and the toggle before that, to refuse
 * an unchecked agreement. A generator beside the layout brings the finished form into a state with
 * an error message.
 */
import { prefab } from '~/common/ui/prefab';
import { banner, cardOf, headline, numbered } from '~/common/widget/kit';
import { agreementLine } from '../agreementLine';
import { accountLine, codeLine, formPopup, passwordLines, phoneLine } from '../form/lines';
import { foundAccount } from './foundAccount';

export default prefab(
  foundAccount,
  (self) => {
    const account = accountLine(self, '填写账号');
    self.m_account = account.input;
    const { password, again } = passwordLines(self, {
      caption: '输入密码',
      hint: '密码必须是字母,数字,标点符号,特殊字符',
      account: account.input,
    });
    self.m_password = password.input;
    const phone = phoneLine(self);
    self.m_phone = phone.input;
    // Like the recovery form, this passes the phone as a function to get the latest text, but it
    // asks for another `kind` of code.
    const code = codeLine(self, { kind: 2, phone: () => phone.input.text });
    self.m_code = code.input;
    const agreement = agreementLine({});
    self.m_xieyi = agreement.toggle;
    return formPopup(
      self,
      { title: '创建账号', submit: '注册' },
      banner('blue', 'account', '换了手机也能登录', headline('账号随身带')),
      cardOf('violet', {}, numbered(1, '设置账号密码'), account, password, again),
      cardOf('violet', {}, numbered(2, '验证手机'), phone, code),
      agreement.node,
    );
  },
  function* (form) {
    // The message is set directly after the typing, so the refused form can be shown without
    // sending a request.
    yield '';
    form.m_account.begin();
    form.m_account.type('sky88');
    form.m_account.end();
    form.say('账号或手机号已被使用');
    yield 'refused';
  },
);
