import { AccountPopup } from '~/account/AccountPopup';
import { showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

/** Signs in with a phone number and the code that was sent to it. */
export class phoneLogin extends AccountPopup {
  m_phoneEditBox!: EditBox;
  m_codeEditBox!: EditBox;

  onClickSubmit() {
    const phone = this.m_phoneEditBox.text;
    const code = this.m_codeEditBox.text;
    if (!phone) showTips('手机号不能为空');
    else if (!code) showTips('验证码不能未空');
    else {
      session.nLoginType = 1;
      WebHttpHelper.requestPhoneLogin(phone, code);
    }
  }
}
