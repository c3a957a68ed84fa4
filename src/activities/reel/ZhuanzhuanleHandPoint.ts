import { sprite } from '~/common/widget/kit';
import { by, forever, sequence, sineInOut } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

const NAME = 'HandPoint';

/** The hand that points at the next button. A tap removes it, and still reaches the button below. */
class ZhuanzhuanleHandPoint extends Component {
  override onLoad() {
    this.touch({ passes: true, start: () => this.onClosePoint() });
  }

  onClosePoint() {
    this.node.destroy();
  }
}

export function pointAt(target: Node, x: number, y: number) {
  removeHand(target);
  const hand = sprite('fishing/hongbao/hand', { x, y, scale: 0.8, name: NAME, floats: true }).node;
  hand.runAction(forever(sequence(by(0.4, { x: -8, y: 11 }, sineInOut), by(0.4, { x: 8, y: -11 }, sineInOut))));
  hand.addComponent(new ZhuanzhuanleHandPoint());
  target.addChild(hand);
}

/** A removed hand stays among the children until the end of the frame, so the first one found may be an old one. */
export function removeHand(target: Node) {
  for (const child of target.children) if (child.name === NAME) child.destroy();
}
