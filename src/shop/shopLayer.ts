import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo, type PayOrderItem } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GEM } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { refill, selectTab, type Tab } from '~/common/widget/kit';
import { offerCard } from '~/common/widget/offerCard';
import { bus } from '~/engine/events';
import type { Label } from '~/engine/widgets/label';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { buyOffer } from '~/platform/payment/purchase';
import { COINS, GEMS, offersOf, PROPS } from './shopOffers';

declare module '~/engine/events' {
  interface Events {
    SHOPLAYER_CLOSE: true;
  }
}

/** Sells coins and diamonds for money, and props for diamonds. */
export class shopLayer extends PopupBaseLayer {
  override openingSound = 'audio/store';
  /** Set by the opener: 2 shows the diamonds first. */
  shopType = COINS;
  /** Coins, diamonds, props. */
  buttons: Tab[] = [];
  m_list!: ScrollView;
  m_vipTipLabel!: Label;
  /** The current tab; 0 until one was shown. */
  private clickType = 0;

  override start() {
    this.bind(PayInfo, 'orderItemList', () => this.show(this.clickType || (this.shopType === GEMS ? GEMS : COINS)));
    this.bind(PayInfo, 'vipPrivilegeInfoList', () => this.showVip());
    this.bind(AccountInfo, 'menberOrder', () => this.showVip());
    // The screen below may hide some goods, but what is bought here looks the same everywhere.
    RewardDesk.setOptions(this, { only: 'all' });
    PayInfo.sendPayOrderItemsRequest();
    PayInfo.sendQueryVipPrivilegenInfoList();
  }

  override onDestroy() {
    bus.fire('SHOPLAYER_CLOSE', true);
  }

  onClickZidan() {
    this.show(COINS);
  }
  onClickZuanshi() {
    this.show(GEMS);
  }
  onClickDaoju() {
    this.show(PROPS);
  }

  private show(goodsType: number) {
    refill(this.m_list.content, ...offersOf(goodsType).map(({ item, look }) => offerCard(look, () => this.buy(item))));
    if (goodsType === this.clickType) return;
    this.clickType = goodsType;
    selectTab(this.buttons, goodsType - 1);
    this.m_list.scrollToTop();
  }

  private buy(item: PayOrderItem) {
    if (item.goodsType !== PROPS) {
      buyOffer(item, this.node);
      return;
    }
    openPrefab('diamondToPropLayer', this.node)?.setData(item);
    if (GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GEM).goodsCount < item.price)
      showTips('您的钻石数量不足,请先购买!');
  }

  /** Shows what is missing for the next VIP level. A payment may exceed it before the new level is known. */
  private showVip() {
    const levels = PayInfo.vipPrivilegeInfoList?.vipPrivilegeInfo;
    if (!levels) return;
    const next = AccountInfo.menberOrder + 1;
    const goal = levels[next];
    this.m_vipTipLabel.text = goal
      ? `再充值${Math.max(0, goal.vipCumulativeRechargeAmount - PayInfo.rechargeAmount) / 100}元可升级VIP${next}`
      : '您的VIP等级已达到满级';
  }
}
