// Tabs, and the page below them.

import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import { Label } from '~/engine/widgets/label';
import { onEnamel, plate } from '../look';
import { ClickButton, type Clicked, type ClickOptions } from './buttons';
import { column, row } from './lines';
import { drawing, label, type Part } from './parts';

/** One of several tabs; the current one is that which can't be pressed. */
export function tab(text: string, click: Clicked, width = 228, options?: ClickOptions): Button {
  const words = label(text, { ...onEnamel(40, 'blue'), apart: true }, { name: 'label' });
  const face = drawing(width, 84, [], { name: text }, words);
  const onInteractable = (isOther: boolean, { node }: Pick<Button, 'node'>) => {
    const words = node.getComponentsInChildren(Label)[0]!;
    node.getComponent(Drawing)!.steps = isOther
      ? plate(width, 76, 'lilac', { r: 24, drop: 4, line: 4, rim: 0.35, gloss: false }).map(lowered)
      : plate(width, 84, 'blue', { r: 24, drop: 4 });
    words.style = isOther ? { size: 34, color: 0x28026e, outline: undefined } : onEnamel(40, 'blue');
    words.node.y = isOther ? -4 : 0;
  };
  onInteractable(true, face);
  return face.node.addComponent(Object.assign(new ClickButton(click, options), { onInteractable }));
}
const lowered = (step: DrawStep): DrawStep => ('y' in step ? { ...step, y: step.y + 8 } : step);

export function selectTab(tabs: Button[], current: number) {
  for (const [index, one] of tabs.entries()) one.interactable = index !== current;
}
/** Tabs in a row, and close below them what they switch. */
export const tabbed = (tabs: Button[], page: Part): Node => column({ gap: 10 }, row({ gap: 14 }, ...tabs), page);
