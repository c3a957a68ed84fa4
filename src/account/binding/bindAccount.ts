import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { session } from '~/config/state';
import type { EditBox } from '~/engine/widgets/editBox';
import type { Label } from '~/engine/widgets/label';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from '../form/AccountForm';
import { codeFault } from '../form/rules';

/** Gives a player who signed in as a guest, or by phone, an account name and a password. */
export class bindAccount extends AccountForm {
  m_account!: EditBox;
  m_password!: EditBox;
  m_phone!: EditBox;
  /** Replaces the phone box if the bound number is known. */
  m_phoneNumber!: Label;
  m_code!: EditBox;

  override start() {
    const { phoneNumber } = session.MyUserInfo;
    // Only the hall may know of the phone, or the platform may send a number with hidden digits, to which no code goes.
    const isKnown = AccountInfo.bindingInfo && !codeFault(phoneNumber);
    this.m_phone.node.active = !isKnown;
    this.m_phoneNumber.node.active = isKnown;
    this.m_phoneNumber.text = this.hidePhoneNumber(phoneNumber);
  }

  /** The number that the code is sent to. */
  get phone() {
    return this.m_phone.node.active ? this.m_phone.text : session.MyUserInfo.phoneNumber;
  }

  hidePhoneNumber(phone: string) {
    return phone.length === 11 ? `${phone.slice(0, 3)}****${phone.slice(-4)}` : phone;
  }

  protected override send() {
    const { m_account, m_password, phone, m_code } = this;
    WebHttpHelper.requestBindAccount(m_account.text, m_password.text, phone, m_code.text, this.awaitAnswer());
  }
}
