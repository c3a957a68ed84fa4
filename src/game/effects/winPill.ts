import { type Labelled, label, picture, pill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import { winNumber } from './winNumber';

const WIDTH = 266;

/** The total that another seat has won so far; set the text of its label. Games add it to `room.seats.totals`. */
export function winPill(path: string): Labelled<Node> {
  const amount = label(0, { ...winNumber(44, false), fit: WIDTH - 90 }, { x: 26 });
  return Object.assign(pill(WIDTH, 62, {}, picture(path, 54, 54, { x: 34 - WIDTH / 2 }), amount), { label: amount });
}
