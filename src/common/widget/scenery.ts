import type { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';
import { drawing, node, sprite } from './kit';
import { box, lin } from './look';

/** The edges of two pictures overlap a little: where soft ones met, a line would show. */
const OVERLAP = 2;

/** The picture behind a scene. What a phone shows around it is its mirror image, which fades to night below. */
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

/** What a bar along the lower edge stands on, for phones that show more below; `top` is its upper end. */
export const footing = (top: number): Node =>
  drawing(
    view.width * 1.1,
    BEYOND,
    [box(view.width * 1.1, BEYOND, 0, { fill: lin([0, '#302FA9'], [0.3, '#1A1668'], [1, '#0B1040']) })],
    { y: top, anchorY: 1 },
  ).node;
