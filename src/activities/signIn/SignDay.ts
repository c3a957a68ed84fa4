import { paint } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

/** One day of the sign-in's cycle. */
export class SignDay extends Component {
  /** The reward in words. */
  goldCount!: Label;
  dayMask!: Node;
  /** What only today's card has: its light, and its words to press. */
  signLight: Node[] = [];
  icon!: Node;
  /** Of the picture while the words to press need room. */
  smaller = 1;

  show(look: 'open' | 'today' | 'taken') {
    const isToday = look === 'today';
    paint(this, isToday ? 'gold' : 'violet');
    for (const part of this.signLight) part.active = isToday;
    this.icon.scale = isToday ? this.smaller : 1;
    this.dayMask.active = look === 'taken';
  }
}
