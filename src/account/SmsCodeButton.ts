import { showTips } from '~/common/ui/screens';
import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { Button } from '~/engine/widgets/button';
import type { EditBox } from '~/engine/widgets/editBox';
import { Label } from '~/engine/widgets/label';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

export const SEND_CODE = '发送验证码';
const PHONE = /^1[3-9]\d{9}$/;
/** Seconds before the next code may be asked for. */
const PAUSE = 60;

/** What is wrong with a phone number, for the player. */
function faultOf(phone: string) {
  if (!phone) return '手机号码不能为空！';
  if (phone.length !== 11) return '请输入11位手机号码！';
  return PHONE.test(phone) ? '' : '请输入有效的手机号码！';
}

/** Has an SMS code sent to the number in a box, once a minute. */
export class SmsCodeButton extends Component {
  private countdown?: Timer;

  /** Codes are of type 1 for binding, 2 for signing in or up, 3 for a password. */
  constructor(
    private readonly phoneBox: EditBox,
    private readonly type: 1 | 2 | 3,
  ) {
    super();
  }

  onClickGetCode() {
    const phone = this.phoneBox.text;
    const fault = faultOf(phone);
    if (fault) {
      showTips(fault);
      return;
    }
    this.pause();
    WebHttpHelper.requestBindphoneSms(phone, this.type);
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
