// Small signs on a corner: something is new, reduced, on top.

import type { Node } from '~/engine/node';
import type { DrawStep } from '~/engine/widgets/drawing';
import { box, enamel, lin, onEnamel, SETS } from '../look';
import { drawing, label, type Place } from './parts';

/** Something new waits here; with a count it is a capsule. */
export function redDot({ count, ...place }: Place & { count?: number | string } = {}): Node {
  const text = count === undefined ? '' : String(count);
  const width = text ? 24 + 17 * text.length : 26;
  const height = text ? 38 : 26;
  const face = box(width, height, height / 2, {
    fill: lin([0, '#FF8A72'], [1, '#E0142E']),
    stroke: { width: 4, color: '#ffffff' },
  });
  const digits = text && label(text, { size: 26, bold: true, color: 0xffffff });
  return drawing(width, height, [face], { name: 'redPoint', ...place }, digits).node;
}

/** The red flag at the top left of a doubled or limited offer. */
export function cornerMark(text: string, place?: Place): Node {
  const face = label(text, onEnamel(25, 'red'), { x: -5 });
  const w = face.node.width + 38;
  // Round at the left, notched at the right.
  const bend = (y: number, from: number) =>
    [0, 15, 30, 45, 60, 75, 90].flatMap((step) => {
      const angle = ((from + step) * Math.PI) / 180;
      return [22 + 22 * Math.cos(angle), y + 22 * Math.sin(angle)];
    });
  const points = [...bend(22, 180), w, 0, w - 16, 25, w, 50, ...bend(28, 90)];
  const flag: DrawStep = { kind: 'poly', points, fill: enamel('red'), stroke: { width: 4, color: SETS.red[3] } };
  return drawing(w, 50, [flag], place, face).node;
}
