import { getLocalType, isGiant } from '~/common/define/targets';
import { POP_LAYER_ZORDER } from '~/config/state';
import type { Node } from '~/engine/node';
import { playOnce } from './playOnce';

/** A burst of coins over the room when one of the largest targets is destroyed. For other seats it is small. */
export function showSpecialFishCoinAnim(warningNode: Node, kind: number, isOwn: boolean) {
  if (!isGiant(getLocalType(kind))) return;
  const burst = playOnce('effs/eff_coins_common/coins_common', 'idle');
  if (!isOwn) Object.assign(burst, { scale: 0.5, opacity: 140 });
  warningNode.addChild(burst, POP_LAYER_ZORDER);
}

export const showPlaneGroupCommingAnim = (warningNode: Node) =>
  warningNode.addChild(playOnce('effs/eff_planes_comming/eff_planes_comming', 'idle'), POP_LAYER_ZORDER);
