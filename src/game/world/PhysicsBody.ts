import { Collider } from '~/engine/colliders';
import type { Node } from '~/engine/node';

/** The groups of colliders for targets and bullets. */
export const FISH_GROUP = 'fish';
export const BULLET_GROUP = 'bullet';

/** A node with a collider. `onCollisionEnter` is called when it touches another. */
interface Bodied extends Node {
  onCollisionEnter?(other: Node): void;
}

/** The collider of a target or bullet: a box around its picture. */
export class PhysicsBody extends Collider {
  override onEnter = (other: Collider) => this.owner.onCollisionEnter?.(other.node);

  constructor(
    private readonly owner: Bodied,
    group: string,
  ) {
    super();
    owner.group = group;
  }

  /** Call it again to change the box. */
  createBoxCollider(width = this.owner.width, height = this.owner.height, x = 0, y = 0) {
    this.shape = { kind: 'box', width, height, x, y };
  }
}
