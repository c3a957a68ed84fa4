import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { setNodeBright } from '~/common/widget/nodes';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

type Milestone = NonNullable<typeof TaskSystemInfo.LoginItem>['loginSumDays'][number];

/** The chest for a number of days, on the line of milestones. */
export class LoginChest extends Component {
  days!: Label;
  chest!: Node;
  /** Its mark on the line, shown when the milestone is reached. */
  knot!: Node;
  canGet!: Node;
  recevied!: Node;
  shuangjie_light!: Node;
  /** The text of its bubble; empty while the chest can be claimed. */
  contents = '';

  show({ days, canGet, isGet, rewardStr }: Milestone, isReached: boolean) {
    const isReady = canGet && !isGet;
    this.days.text = `第${days}天`;
    this.days.style = { color: isReady ? 0xffd23e : 0xffffff };
    this.knot.active = isReached;
    this.canGet.active = this.shuangjie_light.active = isReady;
    this.recevied.active = isGet;
    setNodeBright(this.chest, !isGet);
    this.contents = isReady ? '' : rewardStr;
  }
}
