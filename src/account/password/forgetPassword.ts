import { session } from '~/config/state';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from '../form/AccountForm';

/** The first step to a new password for a forgotten one: the player proves that the account is his. */
export class forgetPassword extends AccountForm {
  m_account!: EditBox;
  m_name!: EditBox;
  m_card!: EditBox;
  m_phone!: EditBox;
  m_code!: EditBox;

  protected override send() {
    const { m_account, m_name, m_card, m_phone, m_code } = this;
    // The second step sets the password of this account.
    session.MyUserInfo.account = m_account.text;
    WebHttpHelper.requestFindpwd(
      m_account.text,
      m_name.text,
      m_phone.text,
      m_code.text,
      m_card.text,
      this.awaitAnswer(),
    );
  }
}
