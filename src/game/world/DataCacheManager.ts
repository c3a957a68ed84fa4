import type { Node } from '~/engine/node';

/** Unused nodes that are kept for reuse. */
export class Pool<T extends Node> {
  private readonly stored: T[] = [];

  constructor(private readonly make: () => T) {}

  take(): T {
    return this.stored.pop() ?? this.make();
  }

  /** Removes the node from the screen and keeps it. A node without a parent is in the pool already. */
  put(node: T) {
    if (!node.parent || !node.isValid) return;
    node.removeFromParent();
    this.stored.push(node);
  }

  clear() {
    for (const node of this.stored.splice(0)) node.destroy();
  }
}

/** All pools of the room. They are for nodes that are created many times a second; each module has its own. */
class DataCacheManagerService {
  private readonly pools: Pick<Pool<Node>, 'clear'>[] = [];

  createPool<T extends Node>(make: () => T): Pool<T> {
    const pool = new Pool(make);
    this.pools.push(pool);
    return pool;
  }

  /** Called when the player leaves the room. */
  clearDataCache() {
    for (const pool of this.pools) pool.clear();
  }
}
export const DataCacheManager = new DataCacheManagerService();
