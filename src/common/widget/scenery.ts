import type { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';
import { drawing, node, sprite } from './kit';
import { box, lin } from './look';

/** Neighbouring pictures overlap by these pixels. Their edges are soft, so that a line would show between them. */
const OVERLAP = 2;

/**
 * The background of a scene. Where a phone shows more than the picture, mirror images continue it; below they fade to
 * night.
 */
export function scenery(path: string): Node {
  const above = (side: 1 | -1) =>
    Object.assign(sprite(path, { y: side * (view.height - OVERLAP) }).node, { scaleY: -1 });
  const beside = (side: 1 | -1) =>
    Object.assign(sprite(path, { x: side * (view.width - OVERLAP) }).node, { scaleX: -1 });
  const night = box(view.width, BEYOND, 0, { fill: lin([0, '#0B104000'], [0.5, '#0B1040']) });
  return node(
    { name: 'scenery' },
    above(1),
    above(-1),
    beside(1),
    beside(-1),
    drawing(view.width, BEYOND, [night], { y: -view.height / 2, anchorY: 1 }),
    sprite(path),
  );
}

/** Fills the space under a bar at the lower edge, for phones that show more there. `top` is its upper end. */
export const footing = (top: number): Node =>
  drawing(
    view.width * 1.1,
    BEYOND,
    [box(view.width * 1.1, BEYOND, 0, { fill: lin([0, '#302FA9'], [0.3, '#1A1668'], [1, '#0B1040']) })],
    { y: top, anchorY: 1 },
  ).node;
