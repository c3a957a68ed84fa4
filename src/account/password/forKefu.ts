import { SDKMgr } from '~/common/native/SDKMgr';
import type { Labelled } from '~/common/widget/kit';
import type { Component } from '~/engine/component';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { PasswordNotice } from '~/platform/web/WebHttpHelper';
import { AccountPopup } from '../form/AccountPopup';

/**
 * Shows the platform's message about an account. After a refusal its button opens the customer service, after a success
 * it closes the form.
 */
export class forKefu extends AccountPopup {
  m_message!: Label;
  m_button!: Labelled<Button>;
  private type: PasswordNotice['type'] = 1;
  private layer?: Component;

  /** The button also closes `layer`. */
  init({ type, msg = '' }: PasswordNotice, layer?: Component) {
    this.type = type;
    this.layer = layer;
    this.m_message.text = msg;
    this.m_button.label.text = type === 1 ? '联系客服' : '确定';
  }

  onClickKefu() {
    // Opens the chat: nobody is signed in, so that the written form could not be sent.
    if (this.type === 1) SDKMgr.getSDK('live800')?.callKefu();
    else this.node.destroy();
    if (this.layer?.isValid) this.layer.node.destroy();
  }
}
