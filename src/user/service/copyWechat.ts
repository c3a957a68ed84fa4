/*
 * A press first asks for the online configuration. Only a successful answer leads on to the
 * clipboard; a refusal shows its own message, and a missing answer the general notice.
 */
import { copyText } from '~/common/native/device';
import { SDKMgr } from '~/common/native/SDKMgr';
import { isDone } from '~/common/net/HttpHelper';
import { showNoAnswer } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import type { OnlineConfig } from '~/config/state';
import { showMessage } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';

/** Copies the name of the official WeChat account. In the app it also opens WeChat. */
export class copyWechat extends PopupBaseLayer {
  override isAni = true;
  onClickCopy() {
    WebPlatform.syncOnlineConfig(
      (ok, answer) => (ok && isDone(answer) ? this.copyToWechat(answer) : showMessage(answer)),
      showNoAnswer,
    );
  }

  private async copyToWechat({ forward_content }: OnlineConfig) {
    // An empty name in the answer also falls back to the one in the settings.
    const account = String(forward_content || settings.customerWechat);
    if (await copyText(account)) showTips('复制成功！');
    else showTips(`复制失败，请在微信中搜索：${account}`);
    // Runs whether or not copying worked, shortly after the tip has been shown.
    this.scheduleOnce(() => SDKMgr.callToolMethod('jumpWechatAndCopy', 'V', account), 0.1);
  }
}
