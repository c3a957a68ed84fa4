/*
 * Shows a popup with daily tasks in paid tiers, where the player activates a tier and claims
 * rewards. Each record from `bountyDataManager` passes through `fill`, which stores it and calls
 * `showTier` to draw the current tier. `query` clears `canOperation`, which blocks tab and buy
 * clicks until a record arrives or the wait ends. Buying and claiming both check with the data
 * manager that the event is open and its time valid before they send anything.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import type { BountyRecord } from '~/common/datamodel/hall/BountyInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { timeSpan } from '~/common/tool/time';
import { ask, PATIENCE } from '~/common/ui/ask';
import { onNewDay } from '~/common/ui/newDay';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { type ClaimRow, dotOf, type Labelled, refill, selectTab, type Tab } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { buyOffer } from '~/platform/payment/purchase';
import { bountyDataManager } from './bountyDataManager';

export type BountyTier = BountyRecord['list'][number];
export type BountyTask = BountyTier['list'][number];

type TaskState = 'inactive' | 'undone' | 'ready' | 'taken';
/**
 * The tier is tested first, so a task in an inactive tier reads 'inactive' even if it is complete
 * or taken. Otherwise 3 of 5 gives 'undone', and 5 of 5 or more gives 'ready'.
 */
export function stateOf({ isGet, currentNum, totalNum }: BountyTask, tier: BountyTier): TaskState {
  if (!tier.isActive) return 'inactive';
  return isGet ? 'taken' : currentNum < totalNum ? 'undone' : 'ready';
}

/**
 * Only the first goods count as the reward. An empty list gives a count of 0, so that sums over
 * tasks need no check.
 */
export const rewardOf = ({ itemList }: BountyTask) => goodsList(itemList)[0] ?? { goodsID: 0, goodsCount: 0 };

/** The tier shown first, by the player's VIP level. */
const tierFor = (vip: number) => (vip > 5 ? 4 : vip > 2 ? 3 : vip === 2 ? 2 : 1);
/** This many rows fit; more of them scroll. */
export const VISIBLE = 3;

/** Four tiers of daily tasks. The player buys a tier; its tasks then pay vouchers. */
export class bountyLayer extends PopupBaseLayer {
  timeLabel!: Label;
  maxRewardLabel!: Label;
  tabs: Tab[] = [];
  scrollerview!: ScrollView;
  bountyItemPrefab!: (task: BountyTask, tier: BountyTier) => ClaimRow;
  /** Announces an extra reward for all tasks of the tier. */
  tipTitleReward!: Node;
  /** The offer to activate the tier. */
  buyParent!: Node;
  buyButton!: Labelled<Button>;
  oldPriceLabel!: Label;
  giftLabel!: RichText;

  /**
   * Undefined until the first `fill`. `query` relies on this to tell whether there is something to
   * show when no answer comes.
   */
  private infomation?: BountyRecord;
  /** The tier shown, from 1. */
  private currentShowType = tierFor(AccountInfo.menberOrder);
  /** False while a new record is on its way. */
  private canOperation = false;

  override onLoad() {
    // Shows the record that the hall has already requested. `start` requests a newer one.
    this.watch(bountyDataManager, 'bountyInfomation', (record) => {
      this.fill(record);
      this.canOperation = true;
    });
    // A payment can activate a tier, so the record is requested again and comes back through the
    // watch above. Unlike `query`, this leaves `canOperation` as it is.
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && bountyDataManager.sendInitBountyRequest());
  }

  override start() {
    onNewDay(this, () => showTips('任务已重置'));
    this.query();
  }

  onbtnTitleClick(level: number) {
    if (this.canOperation && level !== this.currentShowType) this.showTier(level);
  }

  /** Called by the button of a row. */
  onClickTask(task: BountyTask, tier: BountyTier, { button }: ClaimRow) {
    const state = stateOf(task, tier);
    if (state === 'inactive') showTips('任务未激活');
    else if (state === 'undone') showTips('任务未完成');
    else this.getTaskReward(task, tier, button);
  }

  onbtnBuyClick() {
    // Tiers count from 1 and the list from 0. The tier is held here, so the answer below still
    // applies to it if the player has moved to another tab meanwhile.
    const tier = this.infomation?.list[this.currentShowType - 1];
    if (!this.canOperation || !tier) return;
    if (!bountyDataManager.isBountyOpen()) {
      showTips('活动已结束');
      this.p_finish();
    } else if (!bountyDataManager.checkTimeValid()) this.refreshInfomation();
    else
      ask(this, bountyDataManager, 'bountyCheckState', () => bountyDataManager.sendCheckStateRequest(tier.level), {
        button: this.buyButton,
        seconds: PATIENCE,
        // The payment starts only after the server has agreed that this tier can be activated.
        onAnswer: ({ state }) => {
          if (!state) showTips('不可激活，您还有未完成的赏金任务哦');
          else if (tier.payOrder) buyOffer(tier.payOrder, this.node);
        },
      });
  }

  private getTaskReward(task: BountyTask, { level }: BountyTier, button: Button) {
    if (!bountyDataManager.isBountyOpen()) {
      showTips('活动已结束');
      return;
    }
    if (!bountyDataManager.checkTimeValid()) {
      showTips('任务已刷新，请重新激活');
      this.refreshInfomation();
      return;
    }
    const claim = () => bountyDataManager.sendGetTaskRequest(level, task.id, task.taskType);
    ask(this, bountyDataManager, 'bountyTask', claim, {
      button,
      onAnswer: ({ code, msg }) => {
        if (code !== 0) {
          showTips(msg);
          return;
        }
        // Kept until the next record confirms it.
        task.isGet = true;
        // Draws the rows again, which moves the claimed task below the unclaimed ones.
        this.showTier(this.currentShowType);
      },
      query: () => this.query(),
    });
  }

  private refreshInfomation() {
    showTips('任务已重置');
    this.query();
  }

  private query() {
    this.canOperation = false;
    ask(this, bountyDataManager, 'bountyInfomation', () => bountyDataManager.sendInitBountyRequest(), {
      seconds: PATIENCE,
      // With an older record on screen the popup becomes usable again. Without one it has nothing
      // to show and closes.
      onNoAnswer: () => {
        if (this.infomation) this.canOperation = true;
        else this.p_finish();
      },
    });
  }

  private fill(record: BountyRecord) {
    this.infomation = record;
    this.timeLabel.text = `活动时间：${timeSpan('yyyy.MM.dd', record.startTime, record.endTime)}`;
    for (const [index, tab] of this.tabs.entries())
      dotOf(tab).active = Boolean(bountyDataManager.finishedTaskList[index]?.length);
    this.showTier(this.currentShowType);
  }

  private showTier(level: number) {
    this.currentShowType = level;
    // The tab is marked even when the record has no such tier; the rows and texts then stay as
    // they were.
    selectTab(this.tabs, level - 1);
    const tier = this.infomation?.list[level - 1];
    if (!tier) return;
    const { payOrder, allpresent, isActive } = tier;
    // Unclaimed tasks come first, and the sort keeps the record's order within both groups. The
    // array is a copy but the tasks are the record's own, so `isGet` set after a claim counts at
    // the next draw.
    const tasks = tier.list.toSorted((a, b) => Number(a.isGet) - Number(b.isGet));
    refill(this.scrollerview.content, ...tasks.map((task) => this.bountyItemPrefab(task, tier)));
    this.scrollerview.vertical = tasks.length > VISIBLE;
    // Adds up the rewards of all tasks, claimed or not, at 100 vouchers to the yuan: 300, 500 and
    // 450 give 1250, shown as 12.5元.
    const vouchers = tasks.reduce((sum, task) => sum + rewardOf(task).goodsCount, 0);
    this.maxRewardLabel.text = `${vouchers / 100}元`;
    this.tipTitleReward.active = allpresent > 0;
    this.buyParent.active = !isActive;
    if (!payOrder) return;
    this.buyButton.label.text = `${payOrder.price}元激活`;
    this.oldPriceLabel.text = `${payOrder.oldPrice}元`;
    this.giftLabel.text = `激活即送${golden(FormatNumToString(payOrder.gold))}金币`;
  }
}
