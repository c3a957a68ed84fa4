import { lightOf, paint } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';

/** The state of a day in a plan. */
export type DayState = 'open' | 'today' | 'taken' | 'missed';

/** One of a plan's seven days, drawn as a step. */
export class PlanDay extends Component {
  dayGold!: Label;
  caption!: Label;
  /** The coins on the step, and the marks that cover them. */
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
