import { sprite } from '~/common/widget/kit';
import type { Point } from '~/engine/actions';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';

const DOTS = 6;

/** A dotted line from a plane to the target that its shots follow, with a mark on the target. */
export class AimLine extends Node {
  private readonly marker = new Node('marker');
  private readonly animation = this.marker.addComponent(new Skeleton('effs/eff_1_7_ani/eff_1_7_a'));

  constructor() {
    super('aimLine');
    for (let dot = 0; dot < DOTS; dot++) this.addChild(sprite('feiji/game/dian').node);
    this.addChild(this.marker);
    this.active = false;
  }

  /** Starts the mark's animation again, for a new target. */
  restart() {
    this.animation.setAnimation(0, 'eff_1_7_a_ani');
    this.animation.addAnimation(0, 'eff_1_7_a_ani2', true);
  }

  /** Takes both points in the parent's coordinates. There are no dots near the plane. */
  show(plane: Point, target: Point) {
    this.active = true;
    for (const [index, node] of this.children.entries()) {
      const share = (index + 2) / (DOTS + 2);
      node.setPosition(plane.x + (target.x - plane.x) * share, plane.y + (target.y - plane.y) * share);
    }
  }
}
