/*
 * Stacks short-lived lines about won coins, pushing older ones up and fading each out after three
 * seconds.
 */
import { rich } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { remove, sequence, to, wait } from '~/engine/actions';
import { Node } from '~/engine/node';

const MOST = 4;
const HEIGHT = 50;

/** Lists the own seat's latest wins, the newest at the bottom. */
export class GainLines extends Node {
  add(amount: number) {
    const [oldest] = this.children;
    if (oldest && this.children.length > MOST) {
      // The oldest may still be fading when wins come quickly. Removing it at once keeps the list
      // at five lines at most, the fading one included.
      oldest.removeFromParent();
      oldest.destroy();
    } else if (oldest && this.children.length === MOST) oldest.runAction(sequence(to(0.1, { opacity: 0 }), remove()));
    for (const line of this.children) line.y += HEIGHT;
    const text = `获得${amount}<color=#f8ff01>金币</color>`;
    const line = rich(text, { ...TEXT.icon, size: 30 }, { y: 30, anchorX: 0 }).node;
    line.runAction(sequence(wait(3), to(0.3, { opacity: 0 }), remove()));
    this.addChild(line);
  }
}
