/*
 * Runs the investment screen, where a player picks one of three plans, buys it and claims coins
 * day by day. The plans live in the payment model; this class keeps only the index of the tab
 * shown and redraws everything from the model whenever new plans arrive. Purchases and claims
 * therefore end in a new query rather than in changes to local data. A purchase of the plan on
 * show also opens a popup with the coins paid at once.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { isShareWaiting } from '~/common/datamodel/hall/UIManager';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { FormatNumToString } from '~/common/tool/format';
import { ask } from '~/common/ui/ask';
import { openPrefab, showTips } from '~/common/ui/screens';
import { dotOf, type Labelled, lightOf, selectTab, type Tab } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { buyOffer } from '~/platform/payment/purchase';
import type { DayState, PlanDay } from './PlanDay';

type Plan = NonNullable<typeof PayInfo.investPlan>[number];

const isRunning = ({ inUse }: Plan) => inUse === 1;
/** The current day of a plan, from 0. */
const todayOf = (plan: Plan) => (isRunning(plan) ? plan.day - 1 : plan.day);
/** The coins of a day: the last of its goods. */
const coinsOf = (plan: Plan, day: number) => OnceGoldSplit(plan.list[day]?.items).at(-1)?.goodsCount ?? 0;

/** The plan for a VIP level. */
const planFor = (vip: number) => (vip < 2 ? 0 : vip < 5 ? 1 : 2);

/** Three plans. The buyer gets coins at once, and more on each of seven days. */
export class investPlan extends Component {
  tabs: Tab[] = [];
  investSP!: Skeleton;
  Price!: Label;
  priceShow!: Label;
  priceShow1!: Label;
  days: PlanDay[] = [];

  // While a plan is on sale
  nottouzi!: Node;
  extraGold!: Label;
  BuyBtn!: Labelled<Button>;

  // While a plan is running
  yitouzi!: Node;
  dayLabel!: RichText;
  getGold!: Label;
  getButton!: Labelled<Button>;

  /** The index of the plan shown. */
  private PlanIndex?: number;

  override start() {
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && PayInfo.sendQueryInvestPlan());
    // Compares with the plan on show, so the popup appears only if its tab is still selected when
    // the payment is reported.
    this.bind(PayInfo, 'paid', ({ value }) => {
      if (this.plan && value?.payID === this.plan.payitemid) this.showDividend(this.plan);
    });
    RewardDesk.setOptions(this, { only: 'cards' });
    PayInfo.sendQueryInvestPlan();
    this.watch(PayInfo, 'investPlan', (plans) => {
      // Relies on there being no more plans than tabs.
      for (const [index, plan] of plans.entries()) dotOf(this.tabs[index]!).active = isShareWaiting(plan);
      const running = plans.findIndex(isRunning);
      // The first answer picks the tab: the running plan, or else the one for the VIP level, where
      // level 3 gives index 1. Later answers only redraw, so the player's own choice is kept.
      if (this.PlanIndex === undefined) this.onClickShouYI(running < 0 ? planFor(AccountInfo.menberOrder) : running);
      else this.ChooseShouYi();
    });
  }

  onClickShouYI(index: number) {
    this.PlanIndex = index;
    selectTab(this.tabs, index);
    // The clips are numbered from 1, the tabs from 0.
    this.investSP.setAnimation(0, `plan${index + 1}`);
    this.ChooseShouYi();
  }

  onClickBuy() {
    const { plan } = this;
    // Looks at all plans, not just the one shown, because only one may run at a time.
    if (PayInfo.investPlan?.some(isRunning)) showTips('您有其他投资计划正在进行');
    else if (plan) {
      // The price comes in hundredths of a yuan: 9800 becomes 98.
      const price = plan.price / 100;
      buyOffer({ id: plan.payitemid, price, name: `${price}元投资计划` }, this.node);
    }
  }

  onClickGet() {
    const { plan } = this;
    if (!plan) return;
    const today = todayOf(plan);
    // The request counts days from 1, while `today` counts from 0.
    ask(this, PayInfo, 'BackRecvInvestPlan', () => PayInfo.sendRecvInvestPlan(plan.msgType, today + 1), {
      button: this.getButton,
      onAnswer: ({ code, msg }) => {
        // Disables the button as soon as the claim succeeds; the steps follow when the plans
        // arrive again.
        if (code === 0) this.showClaim(true);
        else showTips(msg);
      },
      query: () => PayInfo.sendQueryInvestPlan(),
    });
  }

  onClickClose() {
    this.node.destroy();
  }

  private get plan(): Plan | undefined {
    // Before a tab is chosen, index -1 finds nothing. The plan is also undefined until the first
    // answer, so callers must check it.
    return PayInfo.investPlan?.[this.PlanIndex ?? -1];
  }

  /**
   * Redraws all that depends on the chosen plan. It sets both states of every part, since the plan
   * shown before may have been running and this one not.
   */
  private ChooseShouYi() {
    const { plan } = this;
    if (!plan) return;
    const isOn = isRunning(plan);
    // A running plan's day starts at 1, so day 3 becomes index 2; otherwise the number is used as
    // it is.
    const today = todayOf(plan);
    const price = `${plan.price / 100}元`;
    this.Price.text = price;
    this.priceShow.text = `7天回报${plan.percent}%稳赚不赔!`;
    this.priceShow1.text = `投资立即获得价值${plan.getvalue}元返利`;
    this.extraGold.text = `${FormatNumToString(plan.getGold)}金币`;
    this.dayLabel.text = `第${golden(today + 1)}天 今日盈利`;
    this.getGold.text = coinsOf(plan, today);
    this.BuyBtn.label.text = `${price}投资`;
    this.nottouzi.active = this.BuyBtn.node.active = !isOn;
    this.yitouzi.active = this.getButton.node.active = isOn;
    this.showClaim(plan.gain === 1);

    // On day 4 with the first and third days claimed and `gain` 0, the steps read taken, missed,
    // taken, today, and then three open ones. A plan that isn't running has only open steps.
    const stateOf = (day: number): DayState => {
      if (!isOn || day > today) return 'open';
      // Today also counts as claimed when `gain` says so, even if the day's own entry is not
      // marked.
      if (plan.list[day]?.isget === 1 || (day === today && plan.gain === 1)) return 'taken';
      return day < today ? 'missed' : 'today';
    };
    for (const [index, day] of this.days.entries()) day.show(FormatNumToString(coinsOf(plan, index)), stateOf(index));
  }

  /**
   * Called on every redraw and right after a claim, so text, light and clickability change
   * together.
   */
  private showClaim(isTaken: boolean) {
    this.getButton.label.text = isTaken ? '已领取' : '领取';
    this.getButton.interactable = !isTaken;
    lightOf(this.getButton).active = !isTaken;
  }

  private showDividend({ getGold, msgType }: Plan) {
    // `msgType` serves as the plan's number here and selects the picture, so it has to match the
    // numbered files.
    openPrefab('guize', this.node, { before: (popup) => popup.init(getGold, msgType) });
  }
}
