// Small marks on a corner or over a whole card: new, reduced, extra, claimed, sold.

import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { DrawStep } from '~/engine/widgets/drawing';
import { box, type Enamel, enamel, gradient, onEnamel, pillSteps, plate, SETS, TEXT } from '../look';
import { redPointAnimation } from '../redPointAnimation';
import type { Labelled } from './buttons';
import { HiddenUntilText } from './HiddenUntilText';
import { row } from './lines';
import { drawing, label, nodeOf, type Place, sprite } from './parts';

/** Shows that there is something new. With a count it is a capsule with the number. */
export function redDot({ count, ...place }: Place & { count?: number | string } = {}): Node {
  const text = count === undefined ? '' : String(count);
  const width = text ? 24 + 17 * text.length : 26;
  const height = text ? 38 : 26;
  const face = box(width, height, height / 2, {
    fill: gradient([0, '#FF8A72'], [1, '#E0142E']),
    stroke: { width: 4, color: '#ffffff' },
  });
  const digits = text && label(text, { size: 26, bold: true, color: 0xffffff });
  return drawing(width, height, [face], { name: 'redPoint', ...place }, digits).node;
}

/** Gives a button or a tab its red dot, off until `dotOf(it).active` is set. */
export function dotted<T extends Node | Component>(part: T): T {
  const parent = nodeOf(part);
  const dot = redDot({ x: parent.width / 2 - 10, y: parent.height / 2 - 6, active: false, floats: true });
  dot.addComponent(new redPointAnimation());
  parent.addChild(dot);
  return part;
}
export const dotOf = (part: Node | Component): Node => nodeOf(part).getChild('redPoint')!;

/** The red flag at the top left of a doubled or limited offer. With a place it hangs there, and no row moves it. */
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
  return drawing(w, 50, [flag], { floats: Boolean(place), ...place }, face).node;
}

const SEAL = 116;
/** The green seal that shows an extra; with a place it hangs there as well. */
export const seal = (caption: string, text: string, place?: Place): Node =>
  drawing(
    SEAL,
    SEAL,
    plate(SEAL, SEAL, 'green', { r: SEAL / 2, drop: 0, line: 4, gloss: false }),
    { floats: Boolean(place), ...place },
    label(caption, onEnamel(24, 'green'), { y: 18 }),
    label(text, { ...onEnamel(26, 'green', 0xfff3a0), fit: SEAL - 24 }, { y: -11 }),
  ).node;

/** The red stamp that replaces a used button: 已购买. */
export const stamp = (text: string, place?: Place): Node => {
  const made = sprite('hall/common/stamp', place).node;
  made.addChild(label(text, { size: 46, bold: true, color: 0xf2303a, apart: true, fit: 190 }, { angle: 12 }).node);
  return made;
};

/** Darkens a card that is claimed or sold, with the green tick or another mark over it. */
export const veil = (
  { width, height }: { width: number; height: number },
  mark: Node | Component | false = sprite('hall/common/taken'),
  place?: Place,
): Node => {
  const face = box(width, height + 6, 28, { fill: '#0B104080' });
  return drawing(width, height, [face], { name: 'veil', floats: true, ...place }, mark).node;
};

/** A short text in a capsule as wide as it needs, for instance the time left. Dark, unless an enamel is given. */
export function capsule(text: string | number, set?: Enamel | null, place: Place = {}): Labelled<Node> {
  const style = set ? onEnamel(30, set) : { ...TEXT.icon, outline: undefined };
  const words = label(text, style, { name: 'label' });
  const face = (width: number, height: number) =>
    set ? plate(width, height, set, { r: height / 2, drop: 4, line: 4, gloss: false }) : pillSteps(width, height);
  const made = row({ height: 48, padding: [28, 0, 28, 0], face, ...place }, words);
  if (text === '') made.addComponent(new HiddenUntilText(words));
  return Object.assign(made, { label: words });
}
