import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { ChargeArgs } from '~/common/define/payChannels';
import { copyText } from '~/common/native/device';
import { SDKMgr } from '~/common/native/SDKMgr';
import { compareVersion } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { isIos } from '~/config/settings';
import { online } from '~/config/state';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { AppPurcharse } from '~/platform/payment/AppPurchaseRelate';
import { loadOnlineConfig } from '~/platform/web/onlineConfig';

/** The bits of `payChannel`. */
const WX = 1;
const ZFB = 2;
const EASY = 4;
/** The Android app opens the third channel's mini program only after this version, the iOS app never. */
const LAST_WITHOUT_EASY = '1.0.7';

/** Shows what is being bought, and lets the player choose the payment channel. */
export class ChooseChargeLayer extends PopupBaseLayer {
  m_descLabel!: Label;
  m_priceLabel!: Label;
  m_amountLabel!: Label;
  m_wxPayBtn!: Button;
  m_zfbPayBtn!: Button;
  m_yiPayBtn!: Button;
  m_otherWays!: Node;
  /** Shown if a channel is closed, with the one to use instead. */
  m_wxText!: Label;
  m_zfbText!: Label;
  /** The customer service's WeChat account. */
  wxLabel!: Label;
  private args!: ChargeArgs;

  init(args: ChargeArgs) {
    this.args = args;
    const name = args.productDes || PayInfo.getSeverOrderItemInfo(args.packageID)?.name;
    if (name) this.m_descLabel.text = name;
    if (args.productPrice) this.m_priceLabel.text = this.m_amountLabel.text = `${args.productPrice}元`;
  }

  override onLoad() {
    this.showChannels();
    this.listen('onlineConfigCame', () => this.showChannels());
    if (online.payChannel === undefined) loadOnlineConfig();
  }

  private showChannels() {
    const { payChannel = 0 } = online;
    const hasWeChat = (payChannel & WX) > 0;
    const hasAlipay = (payChannel & ZFB) > 0;
    const isNew = !isIos() && !compareVersion(LAST_WITHOUT_EASY, SDKMgr.getAppVersion());
    const hasEasy = (payChannel & EASY) > 0 && isNew;
    this.m_wxPayBtn.node.active = hasWeChat;
    this.m_zfbPayBtn.node.active = hasAlipay;
    this.m_otherWays.active = hasEasy;
    const isKnown = online.payChannel !== undefined;
    this.m_wxText.node.active = isKnown && !hasWeChat && hasAlipay && !hasEasy;
    this.m_zfbText.node.active = isKnown && !hasAlipay;
    if (hasWeChat) this.m_zfbText.text = '支付宝支付维护中，请使用微信支付';
    else this.m_zfbText.text = hasEasy ? '支付宝支付维护中，请使用易支付' : '支付维护中，请稍后再试';
  }

  /** Closes if the purchase is paid in another way meanwhile, for instance in a browser, so that nobody pays twice. */
  override start() {
    this.bind(PayInfo, 'paid', ({ value }) => value?.payID === this.args.packageID && this.node.destroy());
  }

  onClickShop(channel: number) {
    this.args.channel = channel;
    AppPurcharse(this.args);
    this.node.destroy();
  }

  async onClickCopyWx() {
    const account = this.wxLabel.text;
    showTips((await copyText(account)) ? '复制完成！' : `复制失败，请在微信中搜索：${account}`);
  }
}
