import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from '../form/AccountForm';

/** Changes the password of the signed-in account. An SMS code proves who is asking. */
export class changePassword extends AccountForm {
  m_password!: EditBox;
  m_phone!: EditBox;
  m_code!: EditBox;

  override start() {
    this.listen('NewPassword', ({ type }) => {
      if (type === 2) this.node.destroy();
    });
  }

  protected override send() {
    const { m_password, m_phone, m_code } = this;
    WebHttpHelper.requestForgetAccount('', m_password.text, m_phone.text, m_code.text, 2, this.awaitAnswer());
  }
}
