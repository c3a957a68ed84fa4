import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { timeSpan } from '~/common/tool/time';
import { ask } from '~/common/ui/ask';
import { openPrefab } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';

export type SevenNightTask = NonNullable<typeof TaskSystemInfo.SevenNightInfo>['list'][number];

/** The states of a task, in the order of the list. */
const STATUS = ['ready', 'open', 'taken'] as const;
export const statusOf = ({ curNum, allNum, recvState }: SevenNightTask): (typeof STATUS)[number] =>
  recvState !== 0 ? 'taken' : curNum < allNum ? 'open' : 'ready';
const order = (task: SevenNightTask) => STATUS.indexOf(statusOf(task));

/** The tasks of the seven nights: the player's payments lend him the phoenix. */
export class SevenNightLayer extends Component {
  timeTipLabel!: Label;
  /** The same time in the rules. */
  helpTime!: Label;
  contentNode!: Node;
  /** Builds the row of a task. */
  itemPrefab!: (task: SevenNightTask) => Component;

  override start() {
    this.watch(TaskSystemInfo, 'SevenNightInfo', ({ startTime, endTime, list }) => {
      this.timeTipLabel.text = `活动时间：${timeSpan('yyyy年MM月dd日hh:mm', startTime, endTime)}`;
      this.helpTime.text = timeSpan('yyyy年MM月dd日', startTime, endTime);
      refill(this.contentNode, ...list.toSorted((a, b) => order(a) - order(b)).map(this.itemPrefab));
    });
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && TaskSystemInfo.sendSevenNightInfo());
    TaskSystemInfo.sendSevenNightInfo({ isClick: 1 });
  }

  /** Claims a reward, or opens the shop if the task is not done. */
  onClickDone(task: SevenNightTask, button: Button) {
    if (statusOf(task) === 'ready')
      ask(this, TaskSystemInfo, 'SevenNightGet', () => TaskSystemInfo.sendSevenNightGet({ id: task.id }), {
        button,
        onNoAnswer: () => TaskSystemInfo.sendSevenNightInfo(),
      });
    else {
      this.onClickClose();
      openPrefab('shopLayer');
    }
  }

  onClickClose() {
    AccountInfo.sendIntoSkinInfo();
    this.node.destroy();
  }
}
