import { Container } from 'pixi.js';
import { ports } from '../ports';
import type { Run, TextBlock } from '../text';
import type { Writing } from '../widgets/writing';
import type { Area } from './quad';
import { Letters } from './writing';

/** An amount, or a time that is left. */
const NUMBER = /^[-+]?\d[\d.,:/%万亿]*$/;

/** So much of its size every digit leaves free on its right. */
const GAP = 0.03;

/** Draws labels and rich texts. */
export class Inscription extends Letters<Writing> {
  private digits: Digits | null = null;
  private shown: Container = this.sprite;

  override get display() {
    return this.shown;
  }

  refresh({ left, top }: Area) {
    const { block } = this.component;
    const [run, more] = block.runs;
    if (run && !more && NUMBER.test(run.text)) {
      this.hide();
      this.digits ??= new Digits(this.component);
      this.digits.write(run, block, left, top);
      this.shown = this.digits.display;
    } else {
      this.digits?.clear();
      this.write(block, left, top);
      this.shown = this.sprite;
    }
  }

  override destroy() {
    this.digits?.destroy();
    super.destroy();
  }
}

/** A number put together from painted digits: painted as a whole, each step of one that counts would be a new picture. */
class Digits {
  readonly display = new Container();
  private readonly letters: Letters<Writing>[] = [];

  constructor(private readonly writing: Writing) {}

  write({ text, style, x, y }: Run, { height }: TextBlock, left: number, top: number) {
    let at = left + x;
    for (const [index, digit] of [...text].entries()) {
      const width = ports.measureText(digit, style);
      const run = { text: digit, style, x: 0, y, width };
      // Its outline may not cover the digit before it.
      const room = index ? GAP * style.size : undefined;
      this.letterAt(index).write({ runs: [run], width, height }, at, top, room);
      at += width;
    }
    this.clear(text.length);
  }

  /** Takes away the letters behind the first few. */
  clear(count = 0) {
    for (const letter of this.letters.splice(count)) letter.destroy();
  }

  destroy() {
    this.clear();
    this.display.destroy();
  }

  private letterAt(index: number) {
    let letter = this.letters[index];
    if (!letter) {
      letter = new Letters(this.writing);
      this.letters.push(letter);
      this.display.addChild(letter.display);
    }
    return letter;
  }
}
