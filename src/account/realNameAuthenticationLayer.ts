import type { FormAnswer } from '~/common/net/HttpHelper';
import { getDateNumber } from '~/common/tool/dayTimes';
import { ADULT, turnMinorAway } from '~/common/ui/minors';
import { showPopNormalWindow, showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import { bus } from '~/engine/events';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { AccountForm } from './form/AccountForm';

declare module '~/engine/events' {
  interface Events {
    RealNameSuccess: { resule: true };
  }
}

const NAME = /^[\u4e00-\u9fa5\u00b7]+$/;
const LONG_MONTHS = '(0[13578]|1[02])(0[1-9]|[12]\\d|3[01])';
const SHORT_MONTHS = '(0[469]|11)(0[1-9]|[12]\\d|30)';
const FEBRUARY = '02(0[1-9]|[12]\\d)';
/** Region, birth date and serial number of an identity card. */
const CARD = new RegExp(`^[1-9]\\d{5}(19|20)\\d\\d(${LONG_MONTHS}|${SHORT_MONTHS}|${FEBRUARY})\\d{3}[\\dXx]$`);

/** The whole years since the birth date in an identity card's number; 0 if it is no such number. */
function getAge(card: string): number {
  const born = card.length === 18 ? card.slice(6, 14) : card.length === 15 ? `19${card.slice(6, 12)}` : '';
  if (!born) return 0;
  return Math.floor((getDateNumber() - Number(born)) / 10_000);
}

/** Proves a player's name and age with his identity card. */
export class realNameAuthenticationLayer extends AccountForm {
  override isAni = false;
  override openingSound = 'audio/open';
  m_name_edit!: EditBox;
  m_id_edit!: EditBox;
  private onSuccess?: () => void;

  setSuccessCallback(action: () => void) {
    this.onSuccess = action;
  }

  setcloseBtnVisible(isVisible: boolean) {
    this.closeBtnNode.active = isVisible;
    this.mustStay = !isVisible;
  }

  protected override objection() {
    if (!NAME.test(this.m_name_edit.text)) return '姓名必须为中文';
    return CARD.test(this.m_id_edit.text) ? '' : '身份证格式有误';
  }

  protected override send() {
    const name = this.m_name_edit.text;
    const card = this.m_id_edit.text;
    const age = getAge(card);
    const verify = () => WebHttpHelper.requestRealName(name, card, () => this.onVerified(age), this.awaitAnswer());
    if (age >= ADULT) verify();
    else
      showPopNormalWindow({
        contentText:
          '您填写的身份证号码<color=#FF0000>未满18周岁</color>，根据相关法律法规要求，您将被完全限制游戏，是否进行实名认证？',
        rightBtnText: '确定',
        rightBtnCallBack: verify,
        leftBtnText: '取消',
      });
  }

  protected override awaitAnswer() {
    const refused = super.awaitAnswer();
    return (answer: FormAnswer) => {
      refused(answer);
      // The platform may have accepted the card, but can't be asked without a token. The next check will tell.
      const isUnsure = answer.code === undefined && !session.MyUserInfo.loginSign;
      if (isUnsure && this.isValid) this.setcloseBtnVisible(true);
    };
  }

  private onVerified(typedAge: number) {
    const { MyUserInfo } = session;
    // If the answer to an earlier card was lost, the platform has told the age on that one.
    const age = (MyUserInfo.isRealName && MyUserInfo.age) || typedAge;
    Object.assign(MyUserInfo, { isRealName: true, age });
    bus.fire('RealNameSuccess', { resule: true });
    // The player may have left meanwhile.
    if (!this.isValid) return;
    this.node.destroy();
    if (age >= ADULT) showTips('实名认证成功');
    else turnMinorAway();
    this.onSuccess?.();
  }
}
