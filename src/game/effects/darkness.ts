import { drawing, type Place } from '~/common/widget/kit';
import type { Node } from '~/engine/node';

const NIGHT = '#0B1040';
const RADIUS = 125;

/** A dark disc, 125 pixels times `size` wide. Each stop sets how dark it is (0 to 1), from the middle to the edge. */
export function darkness(size: number, stops: [offset: number, strength: number][], place: Place = {}): Node {
  const alpha = (strength: number) =>
    Math.round(255 * strength)
      .toString(16)
      .padStart(2, '0');
  const fill = {
    radial: true,
    stops: stops.map(([offset, strength]): [number, string] => [offset, NIGHT + alpha(strength)]),
  };
  // Painted small and stretched, since it is blurred anyway.
  const disc = { kind: 'circle', x: RADIUS, y: RADIUS, r: RADIUS, fill } as const;
  return drawing(2 * RADIUS, 2 * RADIUS, [disc], { ...place, scale: size }).node;
}
