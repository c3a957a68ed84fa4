import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { pasteText } from '~/common/native/device';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import type { Timer } from '~/engine/clock';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebPlatform } from '~/platform/web/WebPlatform';

const CODE = /^[A-Za-z0-9]*$/;
const SHORTEST = 6;
/** A press on the field that lasts longer than this pastes. */
const HOLD = 0.3;

/** Redeems a gift code, typed or pasted. What the platform says to it comes as a tip. */
export class giftCodeLayer extends PopupBaseLayer {
  m_codeEditBox!: EditBox;
  /** The last text that could be a code. */
  private codeStr = '';
  private hold?: Timer;

  override onLoad() {
    const release = () => this.hold?.cancel();
    this.m_codeEditBox.touch({
      start: () => {
        this.hold = this.scheduleOnce(() => this.paste(), HOLD);
      },
      end: release,
      cancel: release,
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
    if (text && this.isValid) this.m_codeEditBox.type(text);
  }

  private check(text: string) {
    if (CODE.test(text)) this.codeStr = text;
    else {
      this.m_codeEditBox.text = this.codeStr;
      showTips('礼品码只能是英文字母或者数字');
    }
  }
}
