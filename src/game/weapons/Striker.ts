import { clock } from '~/engine/clock';
import { Collider, type Shape } from '~/engine/colliders';
import { checkFishValid } from '../fire/targets';
import { fish } from '../world/fish';
import { BULLET_GROUP } from '../world/PhysicsBody';

/** The body of a weapon that stays on its targets: each that it touches is hit, and again after so many seconds. */
export class Striker extends Collider {
  /** Until when a target can't be hit again. */
  private readonly cold = new WeakMap<fish, number>();

  constructor(
    shape: Shape,
    private readonly pause: number,
    private readonly hit: (target: fish) => void,
  ) {
    super(shape);
  }

  override attached() {
    this.node.group = BULLET_GROUP;
  }

  override onStay = ({ node: target }: Collider) => {
    if (!(target instanceof fish) || clock.now < (this.cold.get(target) ?? 0) || !checkFishValid(target)) return;
    this.cold.set(target, clock.now + this.pause);
    target.setInAttack(null);
    this.hit(target);
  };
}
