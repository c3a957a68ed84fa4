import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { pasteText } from '~/common/native/device';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebPlatform } from '~/platform/web/WebPlatform';

const CODE = /^[A-Za-z0-9]*$/;
const SHORTEST = 6;
/** A press on the field that is longer than these seconds pastes. */
const HOLD = 0.3;

/** Redeems a gift code, typed or pasted. The platform's answer appears as a tip. */
export class giftCodeLayer extends PopupBaseLayer {
  m_codeEditBox!: EditBox;
  /** The last valid text, which replaces an invalid one. */
  private codeStr = '';

  override onLoad() {
    let since = 0;
    this.m_codeEditBox.touch({
      start: () => {
        since = clock.now;
      },
      // Pastes when the finger lifts, since browsers allow it only then.
      end: () => {
        if (clock.now - since > HOLD) this.paste();
      },
    });
    this.m_codeEditBox.onChange = (text) => this.check(text);
  }

  onClickExchange() {
    const { text } = this.m_codeEditBox;
    if (!text) showTips('请输入礼品码');
    else if (text.length < SHORTEST) showTips('请输入完整的礼品码');
    else {
      WebPlatform.requestGiftPackage(AccountInfo.userId, text);
      this.node.destroy();
    }
  }

  onClickJumpW() {
    openPrefab('copyWechat', this.node);
  }

  private async paste() {
    const text = (await pasteText()).trim();
    if (!this.isValid) return;
    if (text) this.m_codeEditBox.type(text);
    else showTips('没有读到剪贴板，请手动输入');
  }

  private check(text: string) {
    if (CODE.test(text)) this.codeStr = text;
    else {
      this.m_codeEditBox.text = this.codeStr;
      showTips('礼品码只能是英文字母或者数字');
    }
  }
}
