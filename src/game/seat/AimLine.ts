import { sprite } from '~/common/widget/kit';
import type { Point } from '~/engine/actions';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';

const DOTS = 6;

/** Dots from a plane to the target that its seat has locked, and the mark on the target. */
export class AimLine extends Node {
  private readonly marker = new Node('marker');
  private readonly animation = this.marker.addComponent(new Skeleton('effs/eff_1_7_ani/eff_1_7_a'));

  constructor() {
    super('aimLine');
    for (let dot = 0; dot < DOTS; dot++) this.addChild(sprite('feiji/game/dian').node);
    this.addChild(this.marker);
    this.active = false;
  }

  /** The mark closes in on another target. */
  restart() {
    this.animation.setAnimation(0, 'eff_1_7_a_ani');
    this.animation.addAnimation(0, 'eff_1_7_a_ani2', true);
  }

  /** Both ends in the parent's space. The plane itself and what is right ahead of it stay clear. */
  show(plane: Point, target: Point) {
    this.active = true;
    for (const [index, node] of this.children.entries()) {
      const share = (index + 2) / (DOTS + 2);
      node.setPosition(plane.x + (target.x - plane.x) * share, plane.y + (target.y - plane.y) * share);
    }
  }
}
