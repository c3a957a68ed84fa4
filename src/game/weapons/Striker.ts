import { clock } from '~/engine/clock';
import { Collider, type Shape } from '~/engine/colliders';
import { checkFishValid } from '../fire/targets';
import { fish } from '../world/fish';
import { BULLET_GROUP } from '../world/PhysicsBody';

/** A weapon's collider. It hits each target that it touches, and again after `pause` seconds if it still does. */
export class Striker extends Collider {
  /** For each target, when it can be hit again, in seconds of `clock.now`. */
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
