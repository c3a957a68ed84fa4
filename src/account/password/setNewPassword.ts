import { session } from '~/config/state';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from '../form/AccountForm';

/** The second step: a new password for the account that the player has proven to be his. */
export class setNewPassword extends AccountForm {
  m_password!: EditBox;

  protected override send() {
    WebHttpHelper.requestForgetAccount(session.MyUserInfo.account, this.m_password.text, '', '', 1, this.awaitAnswer());
  }
}
