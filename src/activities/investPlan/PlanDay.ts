import { lightOf, paint } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';

/** How a day of a plan stands: still to come, today's to be claimed, taken or missed. */
export type DayState = 'open' | 'today' | 'taken' | 'missed';

/** One of the seven steps of a plan. */
export class PlanDay extends Component {
  dayGold!: Label;
  caption!: Label;
  /** The coins on the step, and the marks over them. */
  icon!: Sprite;
  taken!: Node;
  missed!: Node;
  step!: Node;
  isLast = false;

  show(coins: string, state: DayState) {
    const isOver = state === 'taken' || state === 'missed';
    this.dayGold.text = coins;
    this.taken.active = state === 'taken';
    this.missed.active = state === 'missed';
    this.icon.grey = isOver;
    this.caption.style = { color: state === 'today' ? 0xffd23e : 0xffffff };
    lightOf(this.step).active = state === 'today';
    paint(this.step, isOver ? 'grey' : state === 'today' ? 'gold' : this.isLast ? 'pink' : 'blue');
  }
}
