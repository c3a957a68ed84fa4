import { session } from '~/config/state';
import type { EditBox } from '~/engine/widgets/editBox';
import type { Toggle } from '~/engine/widgets/toggle';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from '../form/AccountForm';

/** Creates an account with a name, a password and a phone, and signs the player in with it. */
export class foundAccount extends AccountForm {
  m_account!: EditBox;
  m_password!: EditBox;
  m_phone!: EditBox;
  m_code!: EditBox;
  m_xieyi!: Toggle;

  protected override objection() {
    return this.m_xieyi.isChecked ? '' : '请勾选用户协议！';
  }

  protected override send() {
    const { m_account, m_password, m_phone, m_code } = this;
    session.MyUserInfo.loginType = 3;
    WebHttpHelper.requestCreateAccount(m_account.text, m_password.text, m_phone.text, m_code.text, this.awaitAnswer());
  }
}
