import { type Place, sprite } from '~/common/widget/kit';
import { cubicOut, remove, sequence, sineIn, to, together } from '~/engine/actions';
import type { Node } from '~/engine/node';

/** A white star that lights up, turns a little and disappears. At size 1 it is half as wide as the screen. */
export function flare(size: number, place: Place = {}): Node {
  const { node } = sprite('fishing/light/flare', { ...place, scale: 0 }, { additive: true });
  const fading = together(to(0.45, { scale: 0, angle: 90 }, sineIn), to(0.45, { opacity: 0 }, sineIn));
  node.runAction(sequence(to(0.12, { scale: size, angle: 30 }, cubicOut), fading, remove()));
  return node;
}
