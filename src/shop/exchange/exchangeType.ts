import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { type ExchangeItem, HallExternInfo, TX_ALIPAY, TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { PlatformHelper } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { FormatNumToString, FormatNumToStringSW } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { updateImage } from '~/common/widget/assets';
import { cornerMark, picture, refill } from '~/common/widget/kit';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Toggle } from '~/engine/widgets/toggle';
import { AliAuthApp } from '~/platform/payment/AppPurchaseRelate';
import { payoutAccount } from '~/platform/sdk/payoutAccounts';
import { isForLife, isForMoney, isTicket, leftForLife, pictureOf } from './offers';

/** Development builds only test a payout, unless the picture was pressed for more than these seconds. */
const HOLD = 5;

/** Asks the player to confirm an exchange: shows the price, what he gets, and the account for the money. */
export class exchangeType extends PopupBaseLayer {
  hongbaoNumLabel!: Label;
  priceLabel!: Label;
  /** The icon of the price's currency. */
  m_priceIcon!: Node;
  leftExchangeCount!: Label;
  playerPresent!: Label;
  zfbToggle!: Toggle;
  weChatToggle!: Toggle;
  /** The accounts for the money; hidden for coins. */
  typeNode!: Node;
  mianBanNode!: Node;
  m_icon!: Node;
  /** Shows how often the offer can still be taken in a lifetime. */
  jinxianSp!: Node;
  private offer!: ExchangeItem;
  /** The player's vouchers when the popup opened. */
  private vouchers = 0;
  private heldSince = 0;
  private held = 0;

  init(offer: ExchangeItem) {
    this.offer = offer;
    this.vouchers = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT).goodsCount;
    this.hongbaoNumLabel.text = offer.nameStr;
    this.priceLabel.text = isTicket(offer) ? 'x1' : FormatNumToString(offer.price);
    this.leftExchangeCount.text = `${FormatNumToString(offer.selfLeftNum)}次`;
    this.refreshPresent();
    refill(this.m_icon, picture(pictureOf(offer), 340, 290));
    if (isTicket(offer)) {
      updateImage(this.m_priceIcon, 'hall/newPlayer7day/new7_duihuanquan');
      this.m_priceIcon.setSize(84, 64);
    }
    const isMoney = isForMoney(offer);
    refill(this.jinxianSp, isMoney && isForLife(offer) && cornerMark(`终身仅限${leftForLife(offer)}次`));
    this.typeNode.active = isMoney;
    this.mianBanNode.y = isMoney ? 0 : 100;
  }

  override start() {
    this.bind(GoodsInfoDataCache, 'refreshGoods', () => this.refreshPresent());
    this.bind(HallExternInfo, 'BackPresentToMoney', ({ value: { itemId } }) => {
      if (isForMoney(this.offer) && itemId === this.offer.id) this.p_finish();
    });
    if (settings.IS_DEVELOPMENT) this.watchHold();
  }

  onClickBuy() {
    const { offer, vouchers } = this;
    if (HallExternInfo.isExchanging) showTips('兑换中...');
    else if (vouchers < offer.price) showTips('礼券不足');
    else if (offer.vipLowest > AccountInfo.menberOrder) {
      openPrefab('vipNewLayer', this.node);
      showTips(`VIP${offer.vipLowest}可兑换`);
    } else if (offer.selfLeftNum <= 0) showTips('今日兑换次数不足!');
    else if (isForMoney(offer) && !this.canPayOut) showTips('此设备无法绑定兑换账户，请在安卓手机上兑换！');
    else {
      if (isForMoney(offer)) {
        this.payOut();
        showTips('兑换中...');
      } else HallExternInfo.sendExChangeGoods(offer.id);
      this.onClickClose();
    }
  }

  private get txType() {
    return this.zfbToggle.isChecked ? TX_ALIPAY : TX_WECHAT;
  }
  private get isTest() {
    return settings.IS_DEVELOPMENT && this.held <= HOLD;
  }
  /** Only the Android app can ask the player for an account. */
  private get canPayOut() {
    return this.isTest || PlatformHelper.isNativeAndroid() || payoutAccount(this.txType) !== null;
  }

  /** Pays out to the player's stored account. If there is none he is asked for it, and his answer starts the payout. */
  private payOut() {
    const { id } = this.offer;
    const { txType } = this;
    const account = payoutAccount(txType);
    if (this.isTest) HallExternInfo.sendTestPresentToMoney(id, '', txType);
    else if (account) HallExternInfo.sendPresentToMoney(id, account, txType);
    else if (txType === TX_ALIPAY) AliAuthApp(id);
    else SDKMgr.getSDK('wechat')?.wxLogin(id);
  }

  private refreshPresent() {
    const { goodsCount } = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT);
    this.playerPresent.text = FormatNumToStringSW(goodsCount);
  }

  private watchHold() {
    const release = () => {
      this.held = clock.now - this.heldSince;
    };
    const start = () => {
      this.heldSince = clock.now;
    };
    this.m_icon.touchListeners.push({ start, end: release, cancel: release });
  }
}
