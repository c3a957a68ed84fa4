import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { timeSpan } from '~/common/tool/time';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { type Labelled, refill, selectTab, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { mostBought, seriesOf, type Tier } from './series';

type ChargeOrders = NonNullable<typeof PayInfo.ChargeOrderInfo>;

/** Series of packs, one a day, each better than the one before. Each price has its own series. */
export class ChargeOrderLayer extends PopupBaseLayer {
  override isAni = true;
  timeLabel!: Label;
  tabBtnList: Tab[] = [];
  rewardNode!: Node;
  buyBtn!: Labelled<Button>;
  /** Builds the column of a pack; days start at 0. */
  itemPrefab!: (tier: Tier, day: number) => Node;

  private info?: ChargeOrders;
  /** The series of each tab. There can be fewer than tabs. */
  private groups: ChargeOrders['priceList'] = [];
  private curIndex = 0;
  /** The pack that can be bought now. */
  private buyInfo?: Tier;

  override start() {
    this.bind(PayInfo, 'ChargeOrderInfo', ({ value }) => value && this.updateChargeOrderInfo(value));
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && this.query());
    // Players with a higher VIP level see a higher price first.
    this.onClickTab(Math.min(Math.floor(AccountInfo.menberOrder / 2), this.tabBtnList.length - 1));
    this.query();
  }

  onClickTab(index: number) {
    this.curIndex = index;
    selectTab(this.tabBtnList, index);
    const group = this.groups[index];
    const tiers = group ? seriesOf(group) : [];
    refill(this.rewardNode, ...tiers.map(this.itemPrefab));
    this.buyInfo = tiers.findLast(({ standing }) => standing === 'today');
    this.buyBtn.interactable = this.buyInfo !== undefined;
    this.buyBtn.label.text = this.info && !this.buyInfo ? '明日再来' : '立即购买';
  }

  onClickBuyPackage() {
    if (this.buyInfo) buyOffer(this.buyInfo, this.node);
  }

  /** The button is blocked until the answer arrives, so that a pack that was just paid for isn't paid again. */
  private query() {
    ask(this, PayInfo, 'ChargeOrderInfo', () => PayInfo.sendQueryChargeOrderInfo(), {
      button: this.buyBtn,
      seconds: PATIENCE,
    });
  }

  private updateChargeOrderInfo(info: ChargeOrders) {
    this.groups = info.priceList.toSorted((a, b) => a.priceID - b.priceID);
    const begun = this.info ? -1 : mostBought(this.groups);
    this.info = info;
    this.timeLabel.text = `活动时间：${timeSpan('yyyy.MM.dd', info.startTime, info.endTime, ' - ')}`;
    for (const [index, tab] of this.tabBtnList.entries()) {
      const group = this.groups[index];
      tab.node.active = group !== undefined;
      if (group) tab.label.text = `${group.price}元`;
    }
    const last = Math.max(0, this.groups.length - 1);
    this.onClickTab(Math.min(begun < 0 ? this.curIndex : begun, last));
  }
}
