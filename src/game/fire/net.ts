import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { DataCacheManager, type Pool } from '../world/DataCacheManager';

/** The pool for each animation, by its path. */
const nets = new Map<string, Pool<Node>>();

function poolOf(path: string) {
  const pool: Pool<Node> = DataCacheManager.createPool(() => {
    const net = new Node('net');
    const skeleton = net.addComponent(new Skeleton(path));
    skeleton.onComplete = () => pool.put(net);
    return net;
  });
  nets.set(path, pool);
  return pool;
}

/** Plays a net's animation once, at the place of a shot or any other place. */
export function openNet(path: string, { parent, x, y }: Pick<Node, 'parent' | 'x' | 'y'>) {
  const net = (nets.get(path) ?? poolOf(path)).take();
  parent!.addChild(net.setPosition(x, y));
  net.getComponent(Skeleton)!.setAnimation(0, 'explode');
}
