import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { DataCacheManager, type Pool } from '../world/DataCacheManager';

/** By skin. */
const nets = new Map<number, Pool<Node>>();

function poolOf(skinID: number) {
  const pool: Pool<Node> = DataCacheManager.createPool(() => {
    const net = new Node('net');
    const skeleton = net.addComponent(new Skeleton(`hall/skins/skin_${skinID}/skinsp`));
    skeleton.onComplete = () => pool.put(net);
    return net;
  });
  nets.set(skinID, pool);
  return pool;
}

/** A shot's net opens where its bullet is, and is gone again. */
export function openNet(skinID: number, { parent, x, y }: Node) {
  const net = (nets.get(skinID) ?? poolOf(skinID)).take();
  parent!.addChild(net.setPosition(x, y));
  net.getComponent(Skeleton)!.setAnimation(0, 'explode');
}
