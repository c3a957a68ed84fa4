// Backgrounds: dark wells, pills and strips, cards in every enamel. `card` has a fixed size, `cardOf` and `wellOf` grow
// with their children. `paint` changes the enamel of a card, a row or a button.

import { clamp } from '~/engine/clamp';
import type { Node } from '~/engine/node';
import { Drawing } from '~/engine/widgets/drawing';
import { Layout } from '~/engine/widgets/layout';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { WebView } from '~/engine/widgets/webView';
import { box, type Enamel, gradient, lineOf, onEnamel, pillSteps, TEXT, wellSteps } from '../look';
import { column, type Line, row, scroll } from './lines';
import { drawing, label, on, type Part, type Place } from './parts';
import { Plate, plated } from './plate';

/** The width of a popup. */
export const DIALOG = 900;
/** The width of a popup with long lists. */
export const WIDE = 1008;
export const MARGIN = 28;
/** The width that remains inside a popup or a card. */
export const inside = (width: number) => width - 2 * MARGIN;

export const well = (width: number, height: number, place?: Place, ...children: Part[]) =>
  drawing(width, height, wellSteps(width, height), place, ...children).node;
/** A well that grows with its children, which stand one below the other; as wide as the inside of a dialog. */
export const wellOf = (line: Line, ...children: Part[]) =>
  column({ width: inside(DIALOG), padding: 32, gap: 28, face: wellSteps, ...line }, ...children);
/** A well in which a longer list scrolls; as wide as the list. */
export function scrollWell(height: number, list: Node): ScrollView {
  const window = scroll(list.width, height, list);
  window.node.addComponent(new Drawing(wellSteps(list.width, height)));
  return window;
}
/** The same, as high as its list: from `least` to `most`. */
export function growingWell(most: number, list: Node, least = 0): ScrollView {
  const window = scrollWell(least, list);
  const { node } = window;
  const layout = list.getComponent(Layout)!;
  layout.onArranged = () => {
    const height = clamp(list.height, least, most);
    if (height === node.height) return;
    // Keeps the list's distance from the upper edge.
    list.y += (height - node.height) / 2;
    node.height = height;
    node.getComponent(Drawing)!.steps = wellSteps(node.width, height);
  };
  layout.arrange();
  return window;
}
export const pill = (width: number, height: number, place?: Place, ...children: Part[]) =>
  drawing(width, height, pillSteps(width, height), place, ...children).node;

const CARD = { r: 28, drop: 6, line: 4, gloss: false };
export const card = (width: number, height: number, set: Enamel, place?: Place, ...children: Part[]) =>
  plated(set, CARD, { width, height, ...place }, ...children);
/** A card that grows with its children, which stand one below the other; as wide as the inside of a wide popup. */
export function cardOf(set: Enamel, line: Line, ...children: Part[]): Node {
  const made = column(
    { width: inside(WIDE), padding: [28, 20, 28, 28], gap: 26, align: 'start', ...line },
    ...children,
  );
  made.addComponent(new Plate(set, CARD));
  made.getComponent(Layout)!.onArranged = (node) => node.getComponent(Plate)!.draw();
  return made;
}

/** The gold badge with the number of a step. */
export const step = (number: number, place?: Place) =>
  plated(
    'gold',
    { r: 28, drop: 4, line: 4, gloss: false },
    { width: 56, height: 56, ...place },
    label(number, onEnamel(34, 'gold')),
  );
/** A title with its number, for cards that are steps. */
export const numbered = (number: number, title: string, set: Enamel = 'violet') =>
  row({ gap: 22 }, step(number), label(title, { ...TEXT.line, size: 40, outline: { width: 8, color: lineOf(set) } }));

/** A letter: a cream sheet in a gold frame, for texts to read. They are written in TEXT.letterTitle and TEXT.letter. */
export const letter = (width: number, height: number, place?: Place, ...children: Part[]) =>
  plated(
    'gold',
    { r: 28, drop: 8, gloss: false },
    { width, height, ...place },
    drawing(width - 28, height - 28, [
      box(width - 28, height - 28, 18, { fill: gradient([0, '#FFFDF2'], [1, '#FFEFC8']) }),
    ]),
    ...children,
  );

/** A letter that shows a web page. */
export function webPage(width: number, height: number): { node: Node; view: WebView } {
  const view = on(Object.assign(new WebView(), { radius: 18 }), { width: width - 28, height: height - 28 });
  return { node: letter(width, height, {}, view), view };
}

/** A short text between two thin lines: 额外赠送. */
export function divider(text: string, width = inside(DIALOG)): Node {
  const words = label(text, TEXT.line);
  const rest = (width - words.node.width) / 2 - 40;
  const side = () => drawing(rest, 3, [box(rest, 3, 1, { fill: '#C8D4FF80' })]);
  return row({ width, pack: 'spread', padding: [16, 0, 16, 0] }, side(), words, side());
}
