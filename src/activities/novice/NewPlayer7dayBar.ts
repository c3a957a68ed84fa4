import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { formatTimeString } from '~/common/tool/time';
import { onNewDay } from '~/common/ui/newDay';
import { countDown } from '~/common/widget/countDown';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { isWeekOver, isWeekWaiting } from './week';

/**
 * Keeps the icon of the new player's week right, wherever it stands: the time left in place of its caption, a light when
 * something waits. The icon goes with the end of the week.
 */
export class NewPlayer7dayBar extends Component {
  private countdown?: Timer;

  constructor(
    private readonly icon: Node,
    private readonly light: Node,
  ) {
    super();
  }

  override onLoad() {
    this.bind(TaskSystemInfo, 'Novice7dayInfo', ({ value: week }) => {
      if (!week) return;
      this.light.active = isWeekWaiting(week);
      if (isWeekOver(week)) this.end();
      else this.countFrom(week.leftTime);
    });
    this.listen('NEWPAYER_7DAY_EXCHANGE', ({ hide }) => hide && this.end());
    // The open panel follows the same answer.
    onNewDay(this, () => TaskSystemInfo.sendNovice7dayIntoDayTask());
    TaskSystemInfo.sendNovice7dayIntoDayTask();
  }

  private countFrom(seconds: number) {
    const label = this.icon.getChild('label')!.getComponent(Label)!;
    label.style = { fit: this.icon.width };
    this.countdown?.cancel();
    this.countdown = countDown(this, seconds, (left) => {
      label.text = formatTimeString(left);
      if (left < 0) this.end();
    });
  }

  private end() {
    this.letGo();
    this.icon.destroy();
  }
}
