import { Component } from '~/engine/component';
import { Node } from '~/engine/node';
import { pictureOf } from '~/engine/resources';
import type { TextStyle } from '~/engine/text';
import { view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { Button, type Click } from '~/engine/widgets/button';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import { EditBox } from '~/engine/widgets/editBox';
import { Label } from '~/engine/widgets/label';
import { Layout, type LayoutOptions } from '~/engine/widgets/layout';
import { ProgressBar } from '~/engine/widgets/progressBar';
import { RichText } from '~/engine/widgets/richText';
import { ScrollView } from '~/engine/widgets/scrollView';
import { Sprite, type SpriteOptions } from '~/engine/widgets/sprite';
import { Toggle } from '~/engine/widgets/toggle';
import {
  barSteps,
  box,
  type Enamel,
  enamel,
  lin,
  money,
  onEnamel,
  panelSteps,
  pillSteps,
  plate,
  SETS,
  TEXT,
  wellSteps,
} from './look';
import { redPointAnimation } from './redPointAnimation';

/**
 * The builders that layouts are made of. Each gives a component or a node; both may stand in a list of children, and
 * `false` leaves a place out. Places are measured from the parent's middle, y up; rows, columns and grids place their
 * children themselves. The shop shows them at work.
 */
export type Part = Node | Component | false | '' | null | undefined;

export interface Place {
  name?: string;
  x?: number;
  y?: number;
  width?: number;
  height?: number;
  anchorX?: number;
  anchorY?: number;
  scale?: number;
  angle?: number;
  opacity?: number;
  color?: number;
  active?: boolean;
}

const isPart = (part: Part): part is Node | Component => Boolean(part);
const nodeOf = (part: Node | Component) => (part instanceof Component ? part.node : part);

/** A plain node with its children, drawn in their order. */
export function node(place: Place, ...children: Part[]): Node {
  const made = new Node();
  for (const child of children.filter(isPart)) made.addChild(nodeOf(child));
  return Object.assign(made, place);
}

/** Puts a component on a node of its own. */
export function on<T extends Component>(component: T, place: Place = {}, ...children: Part[]): T {
  const made = node({}, ...children);
  made.addComponent(component);
  Object.assign(made, place);
  return component;
}

export const sprite = (path: string, place?: Place, options?: SpriteOptions) => on(new Sprite(path, options), place);
/** A picture as large as a space allows, but not much larger than it was drawn. */
export function picture(path: string, width: number, height = width, place?: Place) {
  const size = pictureOf(path) ?? { width, height };
  const scale = Math.min(1.25, width / size.width, height / size.height);
  return sprite(path, { ...place, width: scale * size.width, height: scale * size.height }, { stretch: true });
}
export const label = (text: string | number, style: TextStyle = TEXT.body, place?: Place) =>
  on(new Label(text, style), place);
export const rich = (text: string, style: TextStyle = TEXT.body, place?: Place) => on(new RichText(text, style), place);
export const drawing = (width: number, height: number, steps: DrawStep[], place?: Place, ...children: Part[]) =>
  on(new Drawing(steps), { width, height, ...place }, ...children);

// Children in a line or a grid. The node is as large as they are, unless it has a size of its own across the line, and
// `pack` along it.

interface Line extends Omit<LayoutOptions, 'direction' | 'hug'>, Place {
  /** What is behind the children, always as large as they make it: `wellSteps`. */
  face?: (width: number, height: number) => DrawStep[];
}
function layout(direction: LayoutOptions['direction'], line: Line, children: Part[]): Node {
  const { gap, rowGap, padding, align, pack, columns, face, ...place } = line;
  const hug = (direction === 'row' ? place.height : place.width) === undefined;
  const made = on(new Layout({ direction, gap, rowGap, padding, align, pack, hug, columns }), place, ...children);
  if (face) {
    made.node.addComponent(new Drawing());
    // Looked up each time: a copy of the node draws on its own.
    made.onArranged = (node) => {
      node.getComponent(Drawing)!.steps = face(node.width, node.height);
    };
  }
  made.arrange();
  return made.node;
}
export const row = (line: Line, ...children: Part[]) => layout('row', line, children);
export const column = (line: Line, ...children: Part[]) => layout('column', line, children);
export const grid = (line: Line, ...children: Part[]) => layout('grid', line, children);

/** A window onto a longer list. Its content is anchored at the top and grows downwards. */
export function scroll(width: number, height: number, content: Node, place?: Place): ScrollView {
  content.setAnchor(0.5, 1).setPosition(0, height / 2);
  return on(new ScrollView(content), { width, height, ...place }, content);
}

// Surfaces

/** The width of a popup, that of one with long lists, and what fits inside. */
const DIALOG = 900;
export const WIDE = 1008;
const MARGIN = 28;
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

// Controls

type Clicked = Click | (() => void);

/** Makes any node clickable. */
export function clickable<T extends Node | Component>(part: T, ...clicks: Clicked[]): T {
  nodeOf(part).addComponent(new Button(...clicks));
  return part;
}

interface ButtonOptions extends Place {
  size?: keyof typeof BUTTONS;
  /** A picture in front of the text. */
  icon?: string;
}
const BUTTONS = { large: [104, 48], medium: [88, 40], small: [72, 34], price: [70, 40] } as const;

/** A control with its text, for code that changes it. */
export type Labelled<T> = T & { label: Label };

/** Gold pays or claims, green goes on, blue is neutral, red refuses; not clickable, it turns grey by itself. */
export function button(
  text: string,
  set: Enamel,
  click: Clicked | null,
  options: ButtonOptions = {},
): Labelled<Button> {
  const { size = 'medium', icon, ...place } = options;
  const [height, letters] = BUTTONS[size];
  const words = label(text, { ...onEnamel(letters, set), apart: true }, { y: 1, name: 'label' });
  const face = icon ? row({ gap: 8, y: 1 }, picture(icon, 1.3 * letters), words) : words.node;
  const width = place.width ?? Math.max(184, face.width + 72);
  const body = drawing(width, height, plate(width, height, set), { ...place, width }, face);
  const onInteractable = (interactable: boolean) => {
    const now = interactable ? set : 'grey';
    body.steps = plate(body.node.width, height, now);
    words.style = onEnamel(letters, now);
  };
  return body.node.addComponent(Object.assign(new Button(...(click ? [click] : [])), { label: words, onInteractable }));
}

/** The round red button at a popup's corner. */
export function closeButton(click: Clicked): Button {
  // Both arms in one line, which passes the middle twice.
  const cross: DrawStep = { kind: 'poly', open: true, points: [25, 25, 51, 51, 38, 38, 51, 25, 25, 51] };
  const steps: DrawStep[] = [
    ...plate(76, 76, 'red', { r: 38, drop: 6, gloss: false }),
    { ...cross, stroke: { width: 17, color: SETS.red[3] } },
    { ...cross, stroke: { width: 9, color: '#ffffff' } },
  ];
  return drawing(76, 76, steps, { name: 'close' }).node.addComponent(new Button(click));
}

/** An icon of the hall with its words and its red dot ("redPoint"), off until something waits. */
export function iconButton(path: string, caption: string, click: Clicked | null, place?: Place): Node {
  const dot = redDot({ x: 44, y: 60, active: false });
  dot.addComponent(new redPointAnimation());
  const made = node(
    { width: 128, height: 150, ...place },
    sprite(path, { y: 18, scale: 108 / 128, name: 'icon' }),
    label(caption, TEXT.icon, { y: -58, name: 'label' }),
    dot,
  );
  if (click) made.addComponent(new Button(click));
  return made;
}
export const dotOf = (icon: Node): Node => icon.getChild('redPoint')!;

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

/** One of several tabs; the current one is that which can't be pressed. */
export function tab(text: string, click: Clicked, width = 228): Button {
  const words = label(text, { ...onEnamel(40, 'blue'), apart: true }, { name: 'label' });
  const face = drawing(width, 84, [], { name: text }, words);
  const onInteractable = (isOther: boolean) => {
    face.steps = isOther
      ? plate(width, 76, 'lilac', { r: 24, drop: 4, line: 4, rim: 0.35, gloss: false }).map(lowered)
      : plate(width, 84, 'blue', { r: 24, drop: 4 });
    words.style = isOther ? { size: 34, color: 0x28026e, outline: undefined } : onEnamel(40, 'blue');
    words.node.y = isOther ? -4 : 0;
  };
  onInteractable(true);
  return face.node.addComponent(Object.assign(new Button(click), { onInteractable }));
}
const lowered = (step: DrawStep): DrawStep => ('y' in step ? { ...step, y: step.y + 8 } : step);

export function selectTab(tabs: Button[], current: number) {
  for (const [index, one] of tabs.entries()) one.interactable = index !== current;
}
/** Tabs in a row, and close below them what they switch. */
export const tabbed = (tabs: Button[], page: Part): Node => column({ gap: 10 }, row({ gap: 14 }, ...tabs), page);

/** A currency with its icon, its amount in gold and, with a click, the way to more of it. */
export function currency(icon: string, width: number, click?: Clicked | null, place?: Place) {
  // In the middle between the icon and the plus, or the end.
  const amount = label('0', money(32), { x: click ? 4 : 24 });
  const plusSteps = [
    ...plate(44, 44, 'green', { r: 22, drop: 0, line: 4, gloss: false }),
    { kind: 'roundRect', x: 12, y: 19, w: 20, h: 6, r: 2, fill: '#ffffff' },
    { kind: 'roundRect', x: 19, y: 12, w: 6, h: 20, r: 2, fill: '#ffffff' },
  ] satisfies DrawStep[];
  const plus = click && drawing(44, 44, plusSteps, { x: width / 2 - 28, name: 'plus' });
  if (plus) plus.node.addComponent(new Button(click));
  const picture = sprite(icon, { x: -width / 2 + 23, width: 66, height: 66, name: 'icon' }, { stretch: true });
  const bar = pill(width, 56, place, picture, amount, plus);
  return { node: bar, amount };
}

export function progress(width: number, set: Enamel = 'gold', place?: Place): Labelled<ProgressBar> {
  const words = label('', onEnamel(24, set));
  const inner = width - 8;
  const face = (length: number) => barSteps(length, 22, set);
  const bar = row({ width: 0, height: 22, pack: 'start', anchorX: 0, x: -inner / 2, face });
  const made = Object.assign(new ProgressBar(), { bar, fullWidth: inner, label: words });
  pill(width, 30, place, bar, words).addComponent(made);
  made.progress = 0;
  return made;
}

export function checkBox(place?: Place): Toggle {
  const points = [10, 22, 19, 32, 35, 11];
  const mark = drawing(44, 44, [{ kind: 'poly', open: true, points, stroke: { width: 7, color: '#7BF05A' } }]).node;
  const face = box(44, 44, 12, { fill: '#0B1040', stroke: { width: 4, color: '#C8D4FF' } });
  return drawing(44, 44, [face], place, mark).node.addComponent(Object.assign(new Toggle(), { mark }));
}

export const input = (width: number, placeholder: string, options: Partial<EditBox> = {}): EditBox =>
  drawing(width, 80, pillSteps(width, 80, 24)).node.addComponent(
    Object.assign(new EditBox(), { placeholder, ...options }),
  );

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

// Popups

/** The ribbon on a popup's upper edge. */
export function ribbon(title: string): { node: Node; label: Label } {
  const text = label(title, TEXT.title);
  const w = Math.max(360, text.node.width + 200);
  const tail = (side: 1 | -1): DrawStep => {
    // Counted from the ribbon's end.
    const x = (offset: number) => w / 2 + side * (w / 2 + offset);
    return {
      kind: 'poly',
      points: [x(-56), 24, x(62), 24, x(36), 66, x(62), 108, x(-56), 108],
      fill: lin([0, '#C42A9A'], [1, '#7A1472']),
      stroke: { width: 5, color: '#5A0F5E' },
    };
  };
  const steps = [tail(-1), tail(1), ...plate(w, 100, 'pink', { r: 24, drop: 0, rim: 0.6 })];
  return { node: drawing(w, 100, steps, { name: 'ribbon' }, text).node, label: text };
}

interface PanelOptions {
  title?: string | Node;
  width?: number;
  /** Without it there is no cross. */
  close?: Clicked | Button;
}

/** Where the first child of a panel begins below its upper edge, and the space between two of them. */
const TOP = 84;
const GAP = 24;
/** Below the last child: the lip of a button hangs into it. */
const BOTTOM = 32;

/**
 * The panel of a popup, with ribbon and cross on its upper edge. Its children stand one below the other, and it is
 * always as high as they need.
 */
export function panel({ title, width = DIALOG, close }: PanelOptions, ...children: Part[]): Node {
  // The crown takes no room: it hangs above the first child.
  const edge = TOP - GAP;
  const crown = node(
    {},
    title && (typeof title === 'string' ? ribbon(title).node : title).setPosition(0, edge),
    close && (close instanceof Button ? close : closeButton(close)).node.setPosition(width / 2 - 26, edge - 26),
  );
  const padding: [number, number, number, number] = [MARGIN, edge, MARGIN, BOTTOM];
  return column({ name: 'panel', width, gap: GAP, padding, face: panelSteps }, crown, ...children);
}

/** A popup's root: the whole screen dimmed and closed to touches, and its panel in the middle. */
export const popup = (options: PanelOptions, ...children: Part[]): Node =>
  node({ width: view.width, height: view.height }, dim(), panel(options, ...children));

/** Darkens the whole screen and keeps its touches. */
export function dim(): Node {
  const { width, height } = view;
  const made = drawing(width, height, [box(width, height, 0, { fill: '#070A2Cbd' })], { name: 'dim' }).node;
  made.addComponent(new BlockInput());
  return made;
}
