// What things stand on: the dark wells and pills, the coloured cards, and how wide a popup is inside.

import type { Node } from '~/engine/node';
import { Drawing } from '~/engine/widgets/drawing';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { type Enamel, pillSteps, plate, wellSteps } from '../look';
import { column, type Line, scroll } from './lines';
import { drawing, type Part, type Place } from './parts';

/** The width of a popup, that of one with long lists, and what fits inside. */
export const DIALOG = 900;
export const WIDE = 1008;
export const MARGIN = 28;
export const inside = (width: number) => width - 2 * MARGIN;

export const well = (width: number, height: number, place?: Place, ...children: Part[]) =>
  drawing(width, height, wellSteps(width, height), place, ...children).node;
/** A well that grows with its children, which stand one below the other; as wide as the inside of a dialog. */
export const wellOf = (line: Line, ...children: Part[]) =>
  column({ width: inside(DIALOG), padding: 32, gap: 28, face: wellSteps, ...line }, ...children);
/** A well that is a window onto a longer list; as wide as the list. */
export function scrollWell(height: number, list: Node): ScrollView {
  const window = scroll(list.width, height, list);
  window.node.addComponent(new Drawing(wellSteps(list.width, height)));
  return window;
}
export const pill = (width: number, height: number, place?: Place, ...children: Part[]) =>
  drawing(width, height, pillSteps(width, height), place, ...children).node;
export const card = (width: number, height: number, set: Enamel, place?: Place, ...children: Part[]) =>
  drawing(width, height, plate(width, height, set, { r: 28, drop: 6, line: 4, gloss: false }), place, ...children).node;
