// Buttons of all kinds. Each plays the click sound by itself, and fingers hit it in an area of at least 88 x 88 pixels.

import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { AudioManager } from '../../audio/AudioManager';
import { type Enamel, onEnamel, plate, SETS, TEXT } from '../look';
import { redPointAnimation } from '../redPointAnimation';
import { HiddenUntilText } from './HiddenUntilText';
import { row } from './lines';
import { redDot } from './marks';
import { drawing, label, node, nodeOf, type Place, picture, sprite } from './parts';
import { Plate, plated } from './plate';

export interface ClickOptions {
  /** Plays no sound when tapped. */
  silent?: boolean;
}

/** A button that plays the click sound whenever a tap does something. */
export class ClickButton extends Button {
  silent: boolean;

  constructor(click?: (() => void) | null, { silent = false }: ClickOptions = {}) {
    super(...(click ? [click] : []));
    this.silent = silent;
  }

  override click() {
    if (this.isReady && this.clicks.length && !this.silent) AudioManager.playEffect('audio/click');
    super.click();
  }
}

/** Makes any node clickable. */
export function clickable<T extends Node | Component>(part: T, click: () => void, options?: ClickOptions): T {
  nodeOf(part).addComponent(new ClickButton(click, options));
  return part;
}

interface FaceOptions extends Place {
  size?: keyof typeof BUTTONS;
  /** A picture in front of the text. */
  icon?: string;
}
const BUTTONS = { huge: [128, 64], large: [104, 48], medium: [88, 40], small: [72, 34], price: [70, 40] } as const;

/** A control with its text, for code that changes it. */
export type Labelled<T> = T & { label: Label };

/** The look of a button alone, for cards that are pressed as a whole. A text too long for the `width` shrinks. */
export function buttonFace(text: string | number, set: Enamel, options: FaceOptions = {}): Labelled<Node> {
  const { size = 'medium', icon, ...place } = options;
  const [height, letters] = BUTTONS[size];
  const iconRoom = icon ? 1.3 * letters + 8 : 0;
  const fit = place.width && place.width - 32 - iconRoom;
  const words = label(text, { ...onEnamel(letters, set), apart: true, fit }, { y: 1, name: 'label' });
  const face = icon ? row({ gap: 8, y: 1 }, picture(icon, 1.3 * letters), words) : words.node;
  const width = place.width ?? Math.max(184, face.width + 72);
  return Object.assign(plated(set, {}, { height, ...place, width }, face), { label: words });
}

/**
 * Gold is for paying and claiming, green for going on, red for refusing, blue for all else. A disabled button turns
 * grey.
 */
export function button(
  text: string | number,
  set: Enamel,
  click: (() => void) | null,
  { silent, ...options }: FaceOptions & ClickOptions = {},
): Labelled<Button> {
  const face = buttonFace(text, set, options);
  if (text === '') face.addComponent(new HiddenUntilText(face.label));
  return face.addComponent(
    Object.assign(new ClickButton(click, { silent }), {
      label: face.label,
      onInteractable: (interactable: boolean) => {
        face.getComponent(Plate)!.grey = !interactable;
      },
    }),
  );
}

/** A button with a second line: what it costs, or how often it can be pressed. */
export function priceButton(
  text: string | number,
  price: string | number,
  set: Enamel,
  click: (() => void) | null,
  options: FaceOptions & ClickOptions = {},
): Labelled<Button> & { price: Label } {
  const made = button(text, set, click, { size: 'large', width: 256, ...options });
  made.label.style = { size: 40 };
  made.label.node.y = 17;
  const second = label(price, { ...onEnamel(28, set, 0xfff3b0), fit: made.node.width - 32 }, { y: -25, name: 'price' });
  made.node.addChild(second.node);
  return Object.assign(made, { price: second });
}

const roundFace = (size: number, set: Enamel, steps: DrawStep[]) => [
  ...plate(size, size, set, { r: size / 2, drop: 6, gloss: false }),
  ...steps,
];
const round = (size: number, set: Enamel, name: string, steps: DrawStep[], click: () => void, options?: ClickOptions) =>
  drawing(size, size, roundFace(size, set, steps), { name }).node.addComponent(new ClickButton(click, options));

/** The round red cross at a popup's corner; grey while the popup can't be closed. */
export function closeButton(click: () => void, options?: ClickOptions): Button {
  // Both strokes as one line, which passes the middle twice.
  const cross: DrawStep = { kind: 'poly', open: true, points: [25, 25, 51, 51, 38, 38, 51, 25, 25, 51] };
  const steps = (set: Enamel): DrawStep[] => [
    { ...cross, stroke: { width: 17, color: SETS[set][3] } },
    { ...cross, stroke: { width: 9, color: '#ffffff' } },
  ];
  const made = round(76, 'red', 'close', steps('red'), click, options);
  made.onInteractable = (interactable) => {
    const set = interactable ? 'red' : 'grey';
    made.getComponent(Drawing)!.steps = roundFace(76, set, steps(set));
  };
  return made;
}

/** The round blue question mark that opens an activity's rules. */
export function helpButton(click: () => void): Button {
  const made = round(66, 'blue', 'help', [], click);
  made.node.addChild(label('?', onEnamel(44, 'blue'), { y: 1 }).node);
  return made;
}

const ARROWS = { left: [54, 24, 34, 44, 54, 64], right: [34, 24, 54, 44, 34, 64], down: [24, 36, 44, 56, 64, 36] };
/** A round arrow: gold for the previous and the next page, blue for unfolding a row. */
export function arrowButton(side: keyof typeof ARROWS, click: () => void, place?: Place): Button {
  const set = side === 'down' ? 'blue' : 'gold';
  const arrow: DrawStep = { kind: 'poly', open: true, points: ARROWS[side] };
  const made = round(
    88,
    set,
    side,
    [
      { ...arrow, stroke: { width: 20, color: SETS[set][3] } },
      { ...arrow, stroke: { width: 11, color: '#ffffff' } },
    ],
    click,
  );
  Object.assign(made.node, place);
  return made;
}

/** An icon of the hall with its text and its red dot ("redPoint"), which is off at first. */
export function iconButton(
  path: string,
  caption: string,
  click: (() => void) | null,
  { silent, ...place }: Place & ClickOptions = {},
): Node {
  const dot = redDot({ x: 44, y: 60, active: false });
  dot.addComponent(new redPointAnimation());
  const made = node(
    { width: 128, height: 150, ...place },
    sprite(path, { y: 18, scale: 108 / 128, name: 'icon' }),
    label(caption, TEXT.icon, { y: -58, name: 'label' }),
    dot,
  );
  if (click) made.addComponent(new ClickButton(click, { silent }));
  return made;
}
