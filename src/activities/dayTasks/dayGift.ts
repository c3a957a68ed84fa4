import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GIFT, goodsList } from '~/common/define/goods';
import { serverTime } from '~/common/tool/serverTime';
import { timeDiffno } from '~/common/tool/time';
import { ask } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { type ClaimRow, refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

type DayTasks = NonNullable<typeof PayInfo.DayTask>;
export type DayTask = DayTasks['list'][number];

/** The vouchers that a task gives. */
export const vouchersOf = ({ items }: DayTask) =>
  goodsList(items).findLast(({ goodsID }) => goodsID === GOODS_TYPE_GIFT)?.goodsCount ?? 0;

/** Unclaimed tasks first, sorted by progress. */
const inOrder = (tasks: DayTask[]) =>
  tasks.toSorted((a, b) => a.recvState - b.recvState || b.curNum / b.allNum - a.curNum / a.allNum);

/** Gives extra vouchers for winning vouchers in rooms, up to a few goals a day. */
export class dayGift extends PopupBaseLayer {
  timeLeft!: Label;
  allHongbaoNum!: Label;
  /** One of these two is shown. */
  nextGoal!: Node;
  allDone!: Node;
  /** The goal of the next task, and its reward. */
  nowHongbaoNum!: Label;
  getHongbaoNum!: Label;
  content!: Node;
  taskPrefab!: (task: DayTask) => ClaimRow;

  override onLoad() {
    // Shows the tasks that the hall has already requested. `start` requests newer ones.
    this.watch(PayInfo, 'DayTask', (tasks) => this.refreshDayTask(tasks));
  }

  override start() {
    PayInfo.sendQueryIntoDayTask();
  }

  onClickGet(task: DayTask, { button }: ClaimRow) {
    ask(this, PayInfo, 'DoTask', () => PayInfo.sendQueryDoDayTask(task.id), {
      button,
      onAnswer: ({ code, msg }) => {
        if (code !== 0) {
          showTips(msg);
          return;
        }
        // Kept until the next answer confirms it.
        task.recvState = 1;
        this.refreshDayTask(PayInfo.DayTask!);
      },
      query: () => PayInfo.sendQueryIntoDayTask(),
    });
  }

  private refreshDayTask({ list, endTime }: DayTasks) {
    const tasks = inOrder(list);
    refill(this.content, ...tasks.map(this.taskPrefab));
    const next = tasks.find(({ recvState }) => recvState !== 1);
    this.nextGoal.active = next !== undefined;
    this.allDone.active = !next;
    if (next) {
      this.nowHongbaoNum.text = next.allNum;
      this.getHongbaoNum.text = vouchersOf(next);
    }
    this.allHongbaoNum.text = tasks.reduce((sum, task) => sum + vouchersOf(task), 0);
    const { day, hours } = timeDiffno(serverTime.now() / 1000, endTime);
    this.timeLeft.text = `活动倒计时:${day}天${hours}小时`;
  }
}
