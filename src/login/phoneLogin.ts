import { AccountForm } from '~/account/form/AccountForm';
import { session } from '~/config/state';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

/** Signs in with a phone number and the code that was sent to it. */
export class phoneLogin extends AccountForm {
  m_phoneEditBox!: EditBox;
  m_codeEditBox!: EditBox;

  protected override send() {
    session.MyUserInfo.loginType = 1;
    WebHttpHelper.requestPhoneLogin(this.m_phoneEditBox.text, this.m_codeEditBox.text, this.awaitAnswer());
  }
}
