// Parts of lists and tables: cells of goods, rows with a reward to claim, tables with a head.

import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { TextStyle } from '~/engine/text';
import type { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { box, type Enamel, onEnamel, TEXT } from '../look';
import { setNodeBright } from '../nodes';
import { button, type ClickOptions, type Labelled } from './buttons';
import { column, row } from './lines';
import { dotOf, dotted } from './marks';
import { drawing, isPart, label, node, nodeOf, type Part, type Place, picture, sprite, toPart } from './parts';
import { paint, plated } from './plate';
import { card } from './surfaces';

/** Goods on their blue tile, with the count at its foot. */
export function cell(path: string, text: string | number = '', size = 112, place?: Place): Labelled<Node> {
  const letters = Math.max(24, Math.round(0.2 * size));
  const words = label(text, { ...TEXT.reward, size: letters, fit: size - 10 }, { y: -0.34 * size, name: 'label' });
  const made = node(
    { width: size, height: size, ...place },
    sprite('hall/goods/Itembg', { width: size, height: size, name: 'bg' }, { stretch: true }),
    picture(path, 0.65 * size, 0.65 * size, { y: text === '' ? 0 : 0.09 * size, name: 'icon' }),
    words,
  );
  return Object.assign(made, { label: words });
}

/** A player's head in its frame; `updateImage(head.picture, path)` changes it. */
export function head(path: string, size = 100, set: Enamel = 'gold', place?: Place): Node & { picture: Sprite } {
  const edge = Math.round(size / 16);
  const inner = size - 2 * edge;
  const face = sprite(path, { width: inner, height: inner, name: 'icon' }, { stretch: true });
  const frame = plated(
    set,
    { r: 0.24 * size, drop: 4, line: 4, gloss: false },
    { width: size, height: size, ...place },
    face,
  );
  return Object.assign(frame, { picture: face });
}

/** From this height on a row has a taller button, and room between its lines. */
const TALL = 160;

/**
 * A row of a list: a picture, a title, a second line or a progress bar, and a part at the right end. Texts that are too
 * long shrink.
 */
export function listRow(
  width: number,
  set: Enamel,
  icon: Part,
  title: Part,
  info: Part,
  end?: Part,
  height = 128,
): Node {
  const [left, gap, right] = [22, 26, 24];
  const side = height - 28;
  const before = icon ? side + gap : 0;
  const room = width - left - before - right - (isPart(end) ? nodeOf(end).width + gap : 0);
  for (const text of [title, info]) if (text instanceof Label && !text.style.wrap) text.style = { fit: room };
  const line = row(
    { width, pack: 'start', gap, padding: [left, 0, right, 0] },
    icon && node({ width: side, height: side }, icon),
    column({ width: room, align: 'start', gap: height < TALL ? 4 : 16 }, title, info),
    end,
  );
  return card(width, height, set, {}, line);
}

/**
 * The state of a reward: can be claimed (`ready`); is still to be earned, and the button leads there (`open`) or
 * doesn't (`undone`); not available yet (`locked`); claimed (`taken`).
 */
export type Claim = 'ready' | 'open' | 'undone' | 'locked' | 'taken';
const CLAIMS: Record<Claim, [row: Enamel, button: Enamel, words: string]> = {
  ready: ['gold', 'gold', '领取'],
  open: ['violet', 'green', '去完成'],
  undone: ['violet', 'grey', '未完成'],
  locked: ['violet', 'grey', '领取'],
  taken: ['grey', 'grey', '已领取'],
};

interface ClaimOptions extends ClickOptions {
  width: number;
  icon?: Part;
  title: Part;
  /** A second line, or a progress bar. */
  info?: Part;
  /** The cells of the reward, before the button. */
  cells?: Part[];
  click: () => void;
  height?: number;
  /** The enamel of a row whose reward can be claimed. */
  ready?: Enamel;
}

/** A row with a reward. `show` changes row, button and red dot together. */
export class ClaimRow extends Component {
  button!: Labelled<Button>;
  ready: Enamel = 'gold';

  show(claim: Claim, words = CLAIMS[claim][2]) {
    const [set, face] = CLAIMS[claim];
    const isOver = claim === 'taken';
    paint(this, claim === 'ready' ? this.ready : set);
    setNodeBright(this.node, !isOver, true);
    this.button.label.text = words;
    this.button.interactable = claim !== 'locked' && !isOver;
    this.button.isDeaf = claim === 'undone';
    paint(this.button, face);
    dotOf(this.button).active = claim === 'ready';
  }
}

export function claimRow({
  width,
  icon,
  title,
  info,
  cells,
  click,
  height = 128,
  ready = 'gold',
  silent,
}: ClaimOptions): ClaimRow {
  const size = height < TALL ? 'small' : 'medium';
  const get = dotted(button('领取', 'gold', click, { size, width: 190, silent }));
  const end = cells ? row({ gap: 14 }, ...cells, get) : get;
  const line = listRow(width, 'violet', icon, title, info, end, height);
  return line.addComponent(Object.assign(new ClaimRow(), { button: get, ready }));
}

/** A line of a table. Each part stands in the middle of its column, and texts shrink to the column's width. */
const cellsOf = (widths: number[], height: number, parts: Cell[], style: TextStyle): Node =>
  row(
    {},
    ...widths.map((width, index) =>
      node(
        { width, height },
        toPart(parts[index], (text) => label(text, { ...style, fit: width - 16 })),
      ),
    ),
  );
type Cell = Part | string | number;

/** A row of a table, in one of two shades by its index. With an enamel it stands out. */
export function tableRow(widths: number[], parts: Cell[], index = 0, set?: Enamel, height = 82) {
  const cells = cellsOf(widths, height, parts, set ? onEnamel(32, set) : TEXT.cell);
  const { width } = cells;
  if (set) return card(width, height, set, {}, cells);
  const shade = box(width, height, 20, { fill: index % 2 ? '#8C9CFF14' : '#8C9CFF33' });
  return drawing(width, height, [shade], {}, cells).node;
}
/** The violet head of a table. */
export const tableHead = (widths: number[], ...titles: string[]) => tableRow(widths, titles, 0, 'violet', 64);
/** A whole table; a long one takes `tableHead` above a list of `tableRow`s. */
export const table = (widths: number[], titles: string[], ...rows: Cell[][]) =>
  column({ gap: 10 }, tableHead(widths, ...titles), ...rows.map((parts, index) => tableRow(widths, parts, index)));
