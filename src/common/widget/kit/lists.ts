// The rows of lists.

import type { Node } from '~/engine/node';
import type { Enamel } from '../look';
import { column, row } from './lines';
import { isPart, node, nodeOf, type Part } from './parts';
import { card } from './surfaces';

/** One line of a list: a picture of 100, a title, a second line or a progress bar, and what stands at its right end. */
export function listRow(width: number, set: Enamel, icon: Part, title: Part, info: Part, end?: Part): Node {
  const [left, gap, right] = [22, 26, 24];
  const room = width - left - 100 - gap - right - (isPart(end) ? nodeOf(end).width + gap : 0);
  const line = row(
    { width, pack: 'start', gap, padding: [left, 0, right, 0] },
    node({ width: 100, height: 100 }, icon),
    column({ width: room, align: 'start' }, title, info),
    end,
  );
  return card(width, 128, set, {}, line);
}
