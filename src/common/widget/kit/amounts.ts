// Numbers with a picture or a bar: currencies and progress.

import type { DrawStep } from '~/engine/widgets/drawing';
import { ProgressBar } from '~/engine/widgets/progressBar';
import { barSteps, type Enamel, money, onEnamel, plate } from '../look';
import { ClickButton, type Clicked, type Labelled } from './buttons';
import { row } from './lines';
import { drawing, label, type Place, sprite } from './parts';
import { pill } from './surfaces';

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
  if (plus) plus.node.addComponent(new ClickButton(click));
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
