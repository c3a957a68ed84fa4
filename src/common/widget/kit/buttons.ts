// Everything whose only purpose is to be pressed.

import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Button, type Click } from '~/engine/widgets/button';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import { Label } from '~/engine/widgets/label';
import { AudioManager } from '../../audio/AudioManager';
import { type Enamel, onEnamel, plate, SETS, TEXT } from '../look';
import { redPointAnimation } from '../redPointAnimation';
import { row } from './lines';
import { redDot } from './marks';
import { drawing, label, node, nodeOf, type Place, picture, sprite } from './parts';

export type Clicked = Click | (() => void);

export interface ClickOptions {
  /** Taps are not heard. */
  silent?: boolean;
}

/** A button that is heard when a tap does something: no click has to see to it. */
export class ClickButton extends Button {
  private readonly silent: boolean;

  constructor(click?: Clicked | null, { silent = false }: ClickOptions = {}) {
    super(...(click ? [click] : []));
    this.silent = silent;
  }

  override click() {
    const counts = this.interactable && !this.isDeaf && this.clicks.length;
    if (counts && !this.silent) AudioManager.playEffect('audio/click');
    super.click();
  }
}

/** Makes any node clickable. */
export function clickable<T extends Node | Component>(part: T, click: Clicked, options?: ClickOptions): T {
  nodeOf(part).addComponent(new ClickButton(click, options));
  return part;
}

interface ButtonOptions extends Place, ClickOptions {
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
  const { size = 'medium', icon, silent, ...place } = options;
  const [height, letters] = BUTTONS[size];
  const words = label(text, { ...onEnamel(letters, set), apart: true }, { y: 1, name: 'label' });
  const face = icon ? row({ gap: 8, y: 1 }, picture(icon, 1.3 * letters), words) : words.node;
  const width = place.width ?? Math.max(184, face.width + 72);
  const body = drawing(width, height, plate(width, height, set), { ...place, width }, face);
  const onInteractable = (interactable: boolean, { node }: Button) => {
    const now = interactable ? set : 'grey';
    node.getComponent(Drawing)!.steps = plate(node.width, height, now);
    node.getComponentsInChildren(Label)[0]!.style = onEnamel(letters, now);
  };
  return body.node.addComponent(Object.assign(new ClickButton(click, { silent }), { label: words, onInteractable }));
}

/** The round red button at a popup's corner. */
export function closeButton(click: Clicked, options?: ClickOptions): Button {
  // Both arms in one line, which passes the middle twice.
  const cross: DrawStep = { kind: 'poly', open: true, points: [25, 25, 51, 51, 38, 38, 51, 25, 25, 51] };
  const steps: DrawStep[] = [
    ...plate(76, 76, 'red', { r: 38, drop: 6, gloss: false }),
    { ...cross, stroke: { width: 17, color: SETS.red[3] } },
    { ...cross, stroke: { width: 9, color: '#ffffff' } },
  ];
  return drawing(76, 76, steps, { name: 'close' }).node.addComponent(new ClickButton(click, options));
}

/** An icon of the hall with its words and its red dot ("redPoint"), off until something waits. */
export function iconButton(
  path: string,
  caption: string,
  click: Clicked | null,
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
export const dotOf = (icon: Node): Node => icon.getChild('redPoint')!;
