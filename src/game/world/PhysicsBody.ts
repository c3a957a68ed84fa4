import { Collider } from '~/engine/colliders';
import type { Node } from '~/engine/node';

/** What targets and bullets touch: groups that meet. */
export const FISH_GROUP = 'fish';
export const BULLET_GROUP = 'bullet';

/** A node with a body, which hears whom it touches. */
interface Bodied extends Node {
  onCollisionEnter?(other: Node): void;
}

/** The body of a target or a bullet, as a box around its picture. */
export class PhysicsBody extends Collider {
  override onEnter = (other: Collider) => this.owner.onCollisionEnter?.(other.node);

  constructor(
    private readonly owner: Bodied,
    group: string,
  ) {
    super();
    owner.group = group;
  }

  /** Called again it changes the box. */
  createBoxCollider(width = this.owner.width, height = this.owner.height, x = 0, y = 0) {
    this.shape = { kind: 'box', width, height, x, y };
  }
}
