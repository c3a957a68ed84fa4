// The frame of every popup: dimming, panel, ribbon, cross, and the rules that its question mark opens.

import { sequence, to } from '~/engine/actions';
import { Node } from '~/engine/node';
import { BESIDE, BEYOND, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { Button } from '~/engine/widgets/button';
import type { DrawStep, Paint } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { box, gradient, panelSteps, plate, TEXT } from '../look';
import { closeButton, helpButton } from './buttons';
import { column } from './lines';
import { drawing, label, node, type Part, toPart } from './parts';
import { DIALOG, inside, MARGIN, scrollWell } from './surfaces';

/** The ribbon on a popup's upper edge. */
export function ribbon(title: string): { node: Node; label: Label } {
  const text = label(title, { ...TEXT.title, fit: 480 });
  const w = Math.max(360, text.node.width + 200);
  const tail = (side: 1 | -1): DrawStep => {
    // Measured from the ribbon's end.
    const x = (offset: number) => w / 2 + side * (w / 2 + offset);
    return {
      kind: 'poly',
      points: [x(-56), 24, x(62), 24, x(36), 66, x(62), 108, x(-56), 108],
      fill: gradient([0, '#C42A9A'], [1, '#7A1472']),
      stroke: { width: 5, color: '#5A0F5E' },
    };
  };
  const steps = [tail(-1), tail(1), ...plate(w, 100, 'pink', { r: 24, drop: 0, rim: 0.6 })];
  return { node: drawing(w, 100, steps, { name: 'ribbon' }, text).node, label: text };
}

export interface PanelOptions {
  title?: string | Node;
  width?: number;
  /** Without it there is no cross. */
  close?: (() => void) | Button;
  /** The `rules` that the question mark opens, or anything else that it does. */
  help?: (() => void) | Node;
}

/** Pixels from a panel's upper edge to its first child. */
const TOP = 84;
/** Pixels between two children. */
const GAP = 24;
/** Pixels below the last child, with room for the lip of a button. */
const BOTTOM = 32;

/**
 * The panel of a popup, with ribbon, cross and question mark on its upper edge. Its children stand one below the other,
 * and it is always as high as they need.
 */
export function panel({ title, width = DIALOG, close, help }: PanelOptions, ...children: Part[]): Node {
  // The header has no size of its own: it hangs above the first child.
  const edge = TOP - GAP;
  const header = node(
    {},
    title && (typeof title === 'string' ? ribbon(title).node : title).setPosition(0, edge),
    close && (close instanceof Button ? close : closeButton(close)).node.setPosition(width / 2 - 26, edge - 26),
    help && helpButton(help instanceof Node ? () => open(help) : help).node.setPosition(46 - width / 2, edge - 54),
  );
  const padding: [number, number, number, number] = [MARGIN, edge, MARGIN, BOTTOM];
  return column({ name: 'panel', width, gap: GAP, padding, face: panelSteps }, header, ...children);
}

/** A popup's root: the whole screen is dimmed and keeps all touches, and the panel stands in the middle. */
export const popup = (options: PanelOptions, ...children: Part[]): Node =>
  overAll(panel(options, ...children), options);
/** The same with any node in place of the panel. */
export const overAll = (body: Node, { help }: PanelOptions): Node =>
  node({ width: view.width, height: view.height }, dim(), body, help instanceof Node && help);

/** Plays a popup's opening animation. */
export function popIn(panel: Node) {
  panel.stopActionByTag('popIn');
  panel.scale = 0.3;
  panel.runAction(sequence(to(0.2, { scale: 1.1 }), to(0.1, { scale: 1 })), 'popIn');
}
function open(popup: Node) {
  popup.active = true;
  popIn(popup.getChild('panel')!);
}

const RULES = 972;
/** The greatest height of rules, in pixels; longer ones scroll. */
const RULES_HEIGHT = 1300;
/** The rules of an activity, hidden until the question mark opens them: `popup({ help: rules('1、…') }, …)`. */
export const rules = (...lines: (Part | string)[]) => rulesOf('玩法说明', ...lines);
/** The same under another title. */
export function rulesOf(title: string, ...lines: (Part | string)[]): Node {
  const width = inside(RULES);
  const texts = lines.map((line) => toPart(line, (text) => label(text, RULE)));
  const page = column({ width, padding: [20, 28, 20, 28], gap: 8, align: 'start' }, ...texts);
  const made = popup(
    { title, width: RULES, close: () => Object.assign(made, { active: false }) },
    scrollWell(Math.min(page.height, RULES_HEIGHT), page),
  );
  return Object.assign(made, { name: 'rules', active: false });
}
const RULE = { ...TEXT.rule, wrap: inside(RULES) - 40 };

/** Covers the whole screen with a colour, also what a phone shows beyond it. */
export function sheet(fill: Paint): Node {
  const { width, height } = view;
  const all = { ...box(width + 2 * BESIDE, height + 2 * BEYOND, 0, { fill }), x: -BESIDE, y: -BEYOND };
  return drawing(width, height, [all]).node;
}

/** Darkens the whole screen. */
export const night = () => sheet('#070A2Cbd');

/** The same, and keeps touches from all that lies beneath. */
export function dim(): Node {
  const made = Object.assign(night(), { name: 'dim' });
  made.addComponent(new BlockInput());
  return made;
}
