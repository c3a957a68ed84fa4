// Numbers with a picture or a bar: currencies, gold amounts, progress, and the number that the player chooses.

import { follow } from '~/engine/actions';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { DrawStep } from '~/engine/widgets/drawing';
import { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { ProgressBar } from '~/engine/widgets/progressBar';
import { barSteps, type Enamel, lineOf, money, onEnamel, plate } from '../look';
import { button, ClickButton, type Labelled } from './buttons';
import { row } from './lines';
import { drawing, label, type Place, picture, sprite } from './parts';
import { pill } from './surfaces';

/** A currency with its icon and its amount in gold; with a click also a plus, which leads to more of it. */
export function currency(icon: string, width: number, click?: (() => void) | null, place?: Place) {
  // Centred between the icon and the plus, or the bar's end.
  const amount = label('0', { ...money(32), fit: width - (click ? 124 : 84) }, { x: click ? 4 : 24 });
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

/** An amount in gold after the icon of its goods. */
export function amount(icon: string, text: string | number, size = 40, place?: Place): Labelled<Node> {
  const words = label(text, money(size), { name: 'label' });
  return Object.assign(row({ gap: 8, ...place }, picture(icon, 1.3 * size), words), { label: words });
}

/** A progress bar with a text on it. */
export class Bar extends ProgressBar {
  label!: Label;
  private set: Enamel = 'gold';

  /** Shows how much of a task is done, in green once it is all: "3/5". */
  count(done: number, all: number) {
    this.label.text = `${done}/${all}`;
    this.enamel = done >= all ? 'green' : 'gold';
    this.progress = all > 0 ? done / all : 1;
  }

  /** Moves to a share within some seconds. */
  fill(share: number, seconds = 0.3) {
    const from = this.progress;
    const step = (progress: number) => {
      this.progress = from + (share - from) * progress;
    };
    this.node.stopActionByTag('fill');
    this.node.runAction(follow(seconds, step), 'fill');
  }

  get enamel() {
    return this.set;
  }
  set enamel(set: Enamel) {
    this.set = set;
    this.label.style = { outline: { width: 6, color: lineOf(set) } };
    this.draw();
  }

  override get progress() {
    return super.progress;
  }
  override set progress(progress: number) {
    super.progress = progress;
    this.draw();
  }

  private draw() {
    const face = this.bar?.getComponent(Drawing);
    if (face) face.steps = barSteps(this.bar!.width, this.bar!.height, this.set);
  }
}

export function progress(width: number, set: Enamel = 'gold', place?: Place): Bar {
  const words = label('', onEnamel(24, set));
  const inner = width - 8;
  const bar = drawing(0, 22, [], { anchorX: 0, x: -inner / 2 }).node;
  const made = Object.assign(new Bar(), { bar, fullWidth: inner, label: words });
  pill(width, 30, place, bar, words).addComponent(made);
  made.enamel = set;
  made.progress = 0;
  return made;
}

export interface Chooser extends Node {
  number: Label;
  less: Button;
  more: Button;
}
/** The number that the player chooses: 最小 − n + 最大. */
export function chooser(clicks: Record<'least' | 'less' | 'more' | 'most', () => void>): Chooser {
  const number = label(1, { ...money(40), fit: 140 });
  const less = button('−', 'blue', clicks.less, { width: 88 });
  const more = button('+', 'blue', clicks.more, { width: 88 });
  const line = row(
    { gap: 16 },
    button('最小', 'blue', clicks.least, { width: 140 }),
    less,
    pill(160, 72, {}, number),
    more,
    button('最大', 'blue', clicks.most, { width: 140 }),
  );
  return Object.assign(line, { number, less, more });
}
