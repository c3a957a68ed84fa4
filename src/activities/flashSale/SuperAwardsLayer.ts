import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { timeFtt } from '~/common/tool/time';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showBusy, showTips } from '~/common/ui/screens';
import { type Bar, paint, refill } from '~/common/widget/kit';
import { clock, type Timer } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { type FlashSale, isRunning, phaseOf, type SeckillItem, TASK_STATUS, windowsOf } from './phases';
import type { SuperAwardsItem } from './SuperAwardsItem';
import { isFlashSaleWaiting, markFlashSaleSeen, seen } from './seen';

/** Seconds between the server's permission to buy and the payment. */
const CHECK = 2;

const dates = (pattern: string, ...times: number[]) => times.map((time) => timeFtt(pattern, new Date(time * 1000)));

/**
 * Packs that are sold for a short time each day, to players who reserved them before. The server's time arrives with
 * each list and is counted on from there. When a phase ends, a new list is requested.
 */
export class SuperAwardsLayer extends PopupBaseLayer {
  override openingSound = '';
  activeTimeLabel!: Label;
  /** Shows the dates of the expanded pack, from its reservation to its sale. */
  subscribeNode!: Node;
  buyNode!: Node;
  subcribeTimeLabel!: Label;
  buyTimeLabel!: Label;
  timeProgressBar!: Bar;
  contentNode!: Node;
  /** Builds the row of a pack, expanded or not. */
  itemPrefab!: (item: SeckillItem, isExpanded: boolean) => SuperAwardsItem;

  private data?: FlashSale;
  private receivedAt = 0;
  private runningID = 0;
  itemNodeList: SuperAwardsItem[] = [];
  private ticking?: Timer;

  override onLoad() {
    this.bind(TaskSystemInfo, 'SuperAwardsInfo', ({ value }) => value && this.onUpdateInfo(value));
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && this.updateMsg());
    RewardDesk.setOptions(this, { only: 'no stone' });
  }

  override start() {
    this.updateMsg();
  }

  /** Expands a pack, and folds the others. */
  onClickExpand(id: number) {
    this.runningID = id;
    this.itemNodeList = (this.data?.payitem ?? []).map((item) => {
      const row = this.itemPrefab(item, item.id === id);
      row.phase = phaseOf(item, this.data!.nowTime);
      return row;
    });
    refill(this.contentNode, ...this.itemNodeList);
    this.show();
  }

  onClickDone({ data, phase, doneBtn: button }: SuperAwardsItem) {
    const { id, isReserve } = data;
    if (AccountInfo.menberOrder < 1) showTips('VIP1及以上用户才可参加');
    else if (phase.taskStatus === TASK_STATUS.IN_SUBSCRIBE && !isReserve)
      ask(this, TaskSystemInfo, 'SuperAwardsReserveInfo', () => TaskSystemInfo.sendQuerySuperAwardsReserveInfo(id), {
        button,
        seconds: PATIENCE,
        onAnswer: ({ code, msg }) => showTips(code === 0 ? '已经预约成功!' : msg),
        query: () => this.updateMsg(),
      });
    else if (phase.taskStatus === TASK_STATUS.IN_BUY && isReserve)
      ask(this, TaskSystemInfo, 'SuperAwardsCanBuyInfo', () => TaskSystemInfo.sendQuerySuperAwardsBuyInfo(id), {
        button,
        seconds: PATIENCE,
        onAnswer: (answer) => this.onCanBuyInfo(id, answer),
      });
  }

  private updateMsg() {
    ask(this, TaskSystemInfo, 'SuperAwardsInfo', () => TaskSystemInfo.sendQuerySuperAwardsInfo(), {
      seconds: PATIENCE,
      onNoAnswer: () => this.countOn(),
    });
  }

  private onUpdateInfo(data: FlashSale) {
    if (isFlashSaleWaiting(data)) {
      // The same answer has turned on the red dot in the hall.
      markFlashSaleSeen(data);
      TaskSystemInfo.setSuperAwardsInfo(data);
      return;
    }
    this.data = data;
    this.receivedAt = clock.now;
    this.activeTimeLabel.text = `活动时间：${dates('yyyy.MM.dd', data.startTime, data.endTime).join('-')}`;
    for (const item of data.payitem) this.showFullStockOnce(item);
    this.onClickExpand(this.mostUrgent(data)?.id ?? 0);
    this.countOn();
  }

  /** When the player sees a sale for the first time, it shows its full stock. */
  private showFullStockOnce(item: SeckillItem) {
    if (phaseOf(item, this.nowTime).taskStatus !== TASK_STATUS.IN_BUY) return;
    if (!seen.sold.has(item.id)) item.buyed = 0;
    seen.sold.add(item.id);
  }

  /** The first pack with a running phase; otherwise the first of the list, or the last one if all are over. */
  private mostUrgent({ payitem }: FlashSale) {
    const phases = payitem.map((item) => phaseOf(item, this.nowTime));
    const isOver = phases.every(({ taskStatus }) => taskStatus === TASK_STATUS.OUT_BUY);
    return payitem[phases.findIndex(isRunning)] ?? payitem.at(isOver ? -1 : 0);
  }

  private countOn() {
    this.ticking?.cancel();
    this.ticking = this.schedule(() => this.tick(), 1);
  }

  private tick() {
    const isDue = this.itemNodeList.some(({ phase }) => phase.target < this.nowTime);
    if (!isDue) this.show();
    if (!isDue && this.nowTime !== this.expanded?.buyStart) return;
    this.ticking?.cancel();
    this.updateMsg();
  }

  /** The hall's time, in whole seconds. */
  private get nowTime() {
    return (this.data?.nowTime ?? 0) + Math.round(clock.now - this.receivedAt);
  }

  private get expanded() {
    const item = this.data?.payitem.find(({ id }) => id === this.runningID);
    return item && windowsOf(item, this.data!.nowTime);
  }

  private show() {
    const { nowTime, expanded } = this;
    for (const row of this.itemNodeList) row.show(nowTime);
    if (!expanded) return;
    const { reserveStart, reserveEnd, buyStart, buyEnd } = expanded;
    paint(this.subscribeNode, nowTime >= reserveStart ? 'gold' : 'lilac');
    paint(this.buyNode, nowTime >= buyStart ? 'gold' : 'lilac');
    this.timeProgressBar.progress = nowTime >= buyStart ? 1 : (nowTime - reserveStart) / (buyStart - reserveStart);
    this.subcribeTimeLabel.text = dates('MM.dd hh:mm', reserveStart, reserveEnd).join(' - ');
    this.buyTimeLabel.text = dates('MM.dd hh:mm', buyStart, buyEnd).join(' - ');
  }

  /** Waits a moment, as if others were in the queue. */
  private onCanBuyInfo(id: number, { code, msg }: { code: number; msg: string }) {
    const overlay = showBusy('正在抢购');
    this.atEnd(() => overlay?.destroy());
    this.scheduleOnce(() => {
      overlay?.destroy();
      const item = this.data?.payitem.find((one) => one.id === id);
      if (code !== 0) {
        showTips(msg);
        this.updateMsg();
      } else if (item) buyOffer({ id, price: item.price, name: item.buyName }, this.node);
    }, CHECK);
  }
}
