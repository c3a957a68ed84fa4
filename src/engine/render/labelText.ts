import { Container } from 'pixi.js';
import { ports } from '../ports';
import type { Run, TextBlock } from '../text';
import type { Writing } from '../widgets/writing';
import type { Area } from './quad';
import { TextQuad } from './textQuad';

/** Matches amounts and times, also those after a word, like "金币x500". */
const NUMBER = /^(\D+x)?[-+]?\d[\d.,:/%万亿]*$/;
/** Matches the word before an amount, and each character after it. */
const PIECES = /^\D+x|./g;

/** The empty space on the right of each digit, as a share of the text's size. */
const GAP = 0.03;

/** Draws labels and rich texts. */
export class LabelText extends TextQuad<Writing> {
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

/**
 * A number, as one texture for each digit, and one for a word before it: a counting number would otherwise need a new
 * texture in each frame.
 */
class Digits {
  readonly display = new Container();
  private readonly digits: TextQuad<Writing>[] = [];

  constructor(private readonly writing: Writing) {}

  write({ text, style, x, y }: Run, { height }: TextBlock, left: number, top: number) {
    let at = left + x;
    const pieces = text.match(PIECES)!;
    for (const [index, piece] of pieces.entries()) {
      const width = ports.measureText(piece, style);
      const run = { text: piece, style, x: 0, y, width };
      // The outline must not cover the previous digit.
      const room = index ? GAP * style.size : undefined;
      this.digitAt(index).write({ runs: [run], width, height }, at, top, room);
      at += width;
    }
    this.clear(pieces.length);
  }

  /** Removes all digits after the first `count`. */
  clear(count = 0) {
    for (const digit of this.digits.splice(count)) digit.destroy();
  }

  destroy() {
    this.clear();
    this.display.destroy();
  }

  private digitAt(index: number) {
    let digit = this.digits[index];
    if (!digit) {
      digit = new TextQuad(this.writing);
      this.digits.push(digit);
      this.display.addChild(digit.display);
    }
    return digit;
  }
}
