/*
 * Loads the player's signature into the edit box and sends the edited text to the hall. The
 * request goes through ask, which gets the submit button and hands back an answer code, and WORDS
 * turns that code into a tip.
 */
import { AccountPopup } from '~/account/form/AccountPopup';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ask } from '~/common/ui/ask';
import { showTips } from '~/common/ui/screens';
import type { Button } from '~/engine/widgets/button';
import type { EditBox } from '~/engine/widgets/editBox';

const WORDS: Record<number, string> = {
  1: '修改签名成功',
  2: '签名太长，请缩短后再试！',
  3: '签名含有敏感内容，请修改后再试！',
};

/** Changes the player's signature, which others see on his card. */
export class signChangeLayer extends AccountPopup {
  m_editBox!: EditBox;
  m_submit!: Button;

  override onLoad() {
    this.m_editBox.text = DataManager.getMyUserInfo().signature;
  }

  onClickSubmit() {
    const { text } = this.m_editBox;
    // Only an empty text is stopped here. A single space is sent.
    if (!text) {
      showTips('请输入签名信息！');
      return;
    }
    ask(this, AccountInfo, 'updateSignature', () => AccountInfo.sendChangeSignatureRequest(text), {
      button: this.m_submit,
      // A code that WORDS lacks, such as 4, gives the general failure tip.
      onAnswer: (code) => showTips(WORDS[code] ?? '修改签名失败，请稍后再试！'),
    });
  }
}
