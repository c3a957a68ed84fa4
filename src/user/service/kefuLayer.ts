import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import { ask } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { cubicOut, to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { EditBox } from '~/engine/widgets/editBox';
import type { Label } from '~/engine/widgets/label';
import { openCustomerService } from './openCustomerService';

/** How the staff can reach the player. The hall gets the position in this list, counted from 1. */
export const CONTACTS = ['手机', '微信', 'QQ'];
const SHORTEST = 5;
const LONGEST = 150;

/** The customer service: the player can write to it, chat with it, or read common questions. */
export class kefuLayer extends PopupBaseLayer {
  comboLabel!: Label;
  /** Points down while the list is open, otherwise to the right. */
  triangle!: Node;
  dropDown!: Node;
  m_Number!: EditBox;
  m_content!: EditBox;
  m_send!: Button;
  /** Only one question can be sent each time the popup is open. */
  private isSent = false;

  comboboxClicked(contact?: string) {
    if (contact) {
      this.comboLabel.text = contact;
      this.comboLabel.style = { color: 0xffffff };
    }
    const isOpen = !this.dropDown.active;
    this.dropDown.active = isOpen;
    this.triangle.runAction(to(0.5, { angle: isOpen ? 0 : 90 }, cubicOut), 'turn');
  }

  onSendButton() {
    const type = CONTACTS.indexOf(this.comboLabel.text) + 1;
    const number = this.m_Number.text;
    const content = this.m_content.text;
    const { length } = [...content];
    if (length < SHORTEST) showTips('反馈内容字数不得低于5个汉字');
    else if (length > LONGEST) showTips('反馈内容字数超过150个汉字');
    else if (!type) showTips('请选择联系方式');
    else if (!number) showTips('请输入联系方式');
    else if (this.isSent) showTips('您已发送消息');
    else
      ask(this, KefuInfo, 'sendQuestion', () => KefuInfo.sendQuestionRequest({ type, number, content }), {
        button: this.m_send,
        onAnswer: ({ code, msg }) => {
          this.isSent = code === 0;
          showTips(this.isSent ? '发送成功' : msg);
        },
      });
  }

  onClickKeFu() {
    openCustomerService();
  }

  onClickQuestion() {
    openPrefab('question', this.node);
  }
}
