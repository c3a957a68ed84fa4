import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { ask } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { dotOf, selectTab, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import type { CardRecord, SubscriptionCard } from './SubscriptionCard';

/** Cards for each tab. */
const CARDS_PER_TAB = 2;
export const NAMES = ['超值周卡', '超值月卡', '至尊周卡', '至尊月卡'];
const [VALUE, SUPREME] = [0, 1];

/** Four cards that give goods each day for a week or a month, and a note about the auto-fire card. */
export class weekCardLayer extends PopupBaseLayer {
  override isAni = true;
  /** The tabs for value cards and supreme cards, with a page each. */
  tabs: Tab[] = [];
  pages: Node[] = [];
  /** Value week and month, supreme week and month. The server numbers them from 1, and may list only some. */
  cards: SubscriptionCard[] = [];

  /** The price of the auto-fire card, or a note that the player has it. */
  nodeAutoLabel!: Node;
  labelAutoFireDay!: Label;
  labelAutoFireYuan!: Label;
  nodeAutoGotLabel!: Node;

  /** The tab shown. */
  private openIndex = VALUE;
  /** Cards paid for while the popup is open. They can't be paid again. */
  private readonly paid = new Set<number>();

  override start() {
    this.bind(PayInfo, 'paid', ({ value }) => value && this.paySuccess(value.payID));
    RewardDesk.setOptions(this, { only: 'cards' });
    PayInfo.sendQueryWeekZZCardRequest();
    this.watch(PayInfo, 'autoFireCard', (card) => this.showAutoFire(card));
    this.watch(PayInfo, 'ZhizunCardData', ({ showNormal }) => this.refreshShows(showNormal));
  }

  onClickChooseType(tab: number) {
    this.openIndex = tab;
    selectTab(this.tabs, tab);
    for (const [index, page] of this.pages.entries()) page.active = index === tab;
  }

  onClickBuy(index: number) {
    const card = this.cardAt(index);
    if (card && !this.paid.has(card.payitemid))
      buyOffer({ id: card.payitemid, price: card.price / 100, name: NAMES[index] }, this.node);
  }

  onClickGet(index: number) {
    const card = this.cardAt(index);
    const face = this.cards[index]!;
    if (!card) return;
    ask(this, PayInfo, 'BackRecvWeekCardNew', () => PayInfo.sendRecvWeekCardNew(card.msgType), {
      button: face.getCardBtn,
      onAnswer: ({ code, msg }) => {
        if (code === 0) {
          face.showState(true, true);
          // One second only, since it covers the reward.
          showTips('领取成功', 1);
        } else showTips(msg);
      },
      query: () => PayInfo.sendQueryWeekZZCardRequest(),
    });
  }

  private get list(): CardRecord[] {
    return PayInfo.ZhizunCardData?.list ?? [];
  }
  private cardAt(index: number) {
    return this.list.find(({ msgType }) => msgType === index + 1);
  }

  private refreshShows(showNormal: boolean) {
    for (const record of this.list) {
      const index = record.msgType - 1;
      this.cards[index]?.show(record);
      // A dot stays on until the popup closes.
      const tab = this.tabs[Math.floor(index / CARDS_PER_TAB)];
      if (tab && record.inUse === 1 && record.gain === 0) dotOf(tab).active = true;
    }
    this.tabs[VALUE]!.node.active = showNormal;
    this.onClickChooseType(showNormal ? this.openIndex : SUPREME);
  }

  private paySuccess(payID: number) {
    const { autoFireCard } = PayInfo;
    const card = this.list.find(({ payitemid }) => payitemid === payID);
    if (card) {
      this.paid.add(payID);
      this.cards[card.msgType - 1]?.showState(true, true);
      PayInfo.sendQueryWeekZZCardRequest();
    } else if (autoFireCard?.id === payID) {
      showTips('购买成功');
      autoFireCard.bBuy = false;
      this.showAutoFire(autoFireCard);
      HallGoodsInfo.sendGoodslistInfoRequest();
    }
  }

  private showAutoFire({ bBuy, time, price }: NonNullable<typeof PayInfo.autoFireCard>) {
    this.nodeAutoLabel.active = bBuy;
    this.nodeAutoGotLabel.active = !bBuy;
    this.labelAutoFireDay.text = `${time}天`;
    this.labelAutoFireYuan.text = `${price}元`;
  }
}
