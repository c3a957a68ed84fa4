import type { Node } from '~/engine/node';

/** Detached nodes that wait for their next use. */
export class Pool<T extends Node> {
  private readonly stored: T[] = [];

  constructor(private readonly make: () => T) {}

  take(): T {
    return this.stored.pop() ?? this.make();
  }

  /** Takes the node off the screen and keeps it. One that is not on it has been put back already. */
  put(node: T) {
    if (!node.parent || !node.isValid) return;
    node.removeFromParent();
    this.stored.push(node);
  }

  clear() {
    for (const node of this.stored.splice(0)) node.destroy();
  }
}

/** The pools of the room: whatever comes many times a second is used again and again, and kept by its own module. */
class DataCacheManagerService {
  private readonly pools: Pick<Pool<Node>, 'clear'>[] = [];

  createPool<T extends Node>(make: () => T): Pool<T> {
    const pool = new Pool(make);
    this.pools.push(pool);
    return pool;
  }

  /** When the player leaves the room. */
  clearDataCache() {
    for (const pool of this.pools) pool.clear();
  }
}
export const DataCacheManager = new DataCacheManagerService();
