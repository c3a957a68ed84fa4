import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import type { AccountForm } from './AccountForm';
import { codeFault } from './rules';

export const SEND_CODE = '发送验证码';
/** Seconds before the next code may be requested. */
const PAUSE = 60;

/** The purpose of a code: 1 binding, 2 signing in or up, 3 a password. */
export type CodeKind = 1 | 2 | 3;

/** Requests an SMS code for the form's phone number, at most once a minute. */
export class SmsCodeButton extends Component {
  private countdown?: Timer;

  constructor(
    private readonly form: AccountForm,
    private readonly phone: () => string,
    private readonly kind: CodeKind,
  ) {
    super();
  }

  onClickGetCode() {
    const phone = this.phone();
    const fault = codeFault(phone);
    if (fault) {
      this.form.say(fault);
      return;
    }
    this.pause();
    WebHttpHelper.requestBindphoneSms(phone, this.kind, (answer) => this.form.showMessage(answer));
  }

  private pause() {
    const button = this.getComponent(Button)!;
    const label = this.node.getChild('label')!.getComponent(Label)!;
    const end = clock.now + PAUSE;
    button.interactable = false;
    this.countdown = this.schedule(() => {
      const left = Math.round(end - clock.now);
      label.text = left > 0 ? `${left}s` : SEND_CODE;
      if (left > 0) return;
      this.countdown?.cancel();
      button.interactable = true;
    }, 1);
  }
}
