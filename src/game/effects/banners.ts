import { POP_LAYER_ZORDER } from '~/config/state';
import type { Node } from '~/engine/node';
import { getLocalType, isGiant } from '../world/fishTypes';
import { playOnce } from './playOnce';

/** Coins burst over the room when one of the biggest targets falls. */
export function showSpecialFishCoinAnim(warningNode: Node, kind: number) {
  if (!isGiant(getLocalType(kind))) return;
  warningNode.addChild(playOnce('effs/eff_coins_common/coins_common', 'idle'), POP_LAYER_ZORDER);
}

export const showPlaneGroupCommingAnim = (warningNode: Node) =>
  warningNode.addChild(playOnce('effs/eff_planes_comming/eff_planes_comming', 'idle'), POP_LAYER_ZORDER);
