/*
 * Sends a phone number with its SMS code to the platform. Two events steer what follows: one
 * closes the form, the other opens a notice while the form stays.
 */
import { openPrefab } from '~/common/ui/screens';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from '../form/AccountForm';

/** Binds a phone number to the account. */
export class bindPhoneLayer extends AccountForm {
  override isAni = false;
  override openingSound = 'audio/open';
  m_phoneEditBox!: EditBox;
  m_codeEditBox!: EditBox;

  override start() {
    this.listen('bingPhone', () => this.onClickClose());
    this.listen('bindPhoneFailed', () => this.bindPhoneFailed());
  }

  bindPhoneFailed() {
    openPrefab('bindPhoneFailed', this.node);
  }

  protected override send() {
    // awaitAnswer() runs as an argument, so the button is already deaf when the request starts.
    WebHttpHelper.requestBindPhone(this.m_phoneEditBox.text, this.m_codeEditBox.text, this.awaitAnswer());
  }
}
