import { paint } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

/** One of the seven days. */
export class SignDay extends Component {
  /** The reward as a text. */
  goldCount!: Label;
  dayMask!: Node;
  /** Shown only for today: its light and its button. */
  signLight: Node[] = [];
  icon!: Node;
  /** The scale of the picture, which makes room for the button. */
  smaller = 1;

  show(look: 'open' | 'today' | 'taken') {
    const isToday = look === 'today';
    paint(this, isToday ? 'gold' : 'violet');
    for (const part of this.signLight) part.active = isToday;
    this.icon.scale = isToday ? this.smaller : 1;
    this.dayMask.active = look === 'taken';
  }
}
