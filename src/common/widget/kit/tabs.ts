// Tabs, and the page below them.

import type { Node } from '~/engine/node';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { type Enamel, lineOf, onEnamel, plate } from '../look';
import { ClickButton, type ClickOptions } from './buttons';
import { column, row } from './lines';
import { drawing, label, nodeOf, type Part, picture } from './parts';

/** The smallest letters that can be read on a small phone. */
const SMALLEST = 28;

/** One of several tabs. Being current, being locked and being pressable are independent of each other. */
export class Tab extends ClickButton {
  private current = false;
  private locked = false;
  /** The size of the text while the tab is current. */
  letters = 40;
  label!: Label;
  /** The text, with its icon if it has one. */
  face!: Node;

  override attached() {
    this.draw();
  }

  get isCurrent() {
    return this.current;
  }
  set isCurrent(isCurrent: boolean) {
    this.current = isCurrent;
    this.draw();
  }

  /** Locked tabs are grey, but can be pressed: the player then learns why. */
  get isLocked() {
    return this.locked;
  }
  set isLocked(isLocked: boolean) {
    this.locked = isLocked;
    this.draw();
  }

  override onInteractable = () => this.draw();

  draw() {
    const { node, current, letters } = this;
    if (!node) return;
    const { width, height } = node;
    const other: Enamel = this.interactable && !this.locked ? 'lilac' : 'grey';
    node.getComponent(Drawing)!.steps = current
      ? plate(width, height, 'blue', { r: 24, drop: 4 })
      : plate(width, height - 8, other, { r: 24, drop: 4, line: 4, rim: 0.35, gloss: false }).map(lowered);
    this.label.style = current
      ? onEnamel(letters, 'blue')
      : {
          size: Math.max(SMALLEST, 0.85 * letters),
          color: other === 'grey' ? lineOf('grey') : 0x28026e,
          outline: undefined,
        };
    this.face.y = current ? 0 : -4;
  }
}
const lowered = (step: DrawStep): DrawStep => ('y' in step ? { ...step, y: step.y + 8 } : step);

interface TabOptions extends ClickOptions {
  /** A picture above the text, which makes the tab a little higher. */
  icon?: string;
  /** Size of the text. */
  letters?: number;
}

export function tab(text: string, click: () => void, width = 228, options: TabOptions = {}): Tab {
  const { icon, letters = icon ? 28 : 40, ...clicks } = options;
  const words = label(text, { ...onEnamel(letters, 'blue'), apart: true, fit: width - 20 }, { name: 'label' });
  const face = icon ? column({ gap: -4 }, picture(icon, 48), words) : words;
  const made = drawing(width, icon ? 98 : 84, [], { name: text }, face).node;
  return made.addComponent(Object.assign(new Tab(click, clicks), { letters, label: words, face: nodeOf(face) }));
}

/** Shows one of the tabs as the current one, which can't be pressed again. */
export function selectTab(tabs: Tab[], current: number) {
  for (const [index, one] of tabs.entries()) {
    one.isCurrent = index === current;
    one.interactable = index !== current;
  }
}
/** Tabs in a row, with their page close below them. */
export const tabbed = (tabs: Tab[], page: Part): Node => column({ gap: 10 }, row({ gap: 14 }, ...tabs), page);
