import { ports } from './ports';

/** How a text looks. Colours are 0xRRGGBB. */
export interface TextStyle {
  size: number;
  color?: number;
  /** Colours from top to bottom, instead of `color`. */
  gradient?: [offset: number, color: number][];
  bold?: boolean;
  outline?: { width: number; color: number };
  /** A hard copy of the text below it, in the outline's colour. */
  shadow?: number;
  align?: 'left' | 'center' | 'right';
  lineHeight?: number;
  /** Breaks lines at this width. */
  wrap?: number;
  /** Shrinks the letters until a line is no wider than this. */
  fit?: number;
  /** The colour of a line through the text. */
  strike?: number;
  /** Puts a space between two Chinese characters if the text is nothing else. */
  apart?: boolean;
}

/** A piece of text in one style. */
export interface Piece {
  text: string;
  style: TextStyle;
}
/** A piece with its place: x and y of the left end of its baseline, from the block's top left, y down. */
export interface Run extends Piece {
  x: number;
  y: number;
  width: number;
}
/** A text set in lines. */
export interface TextBlock {
  runs: Run[];
  width: number;
  height: number;
}

export const lineHeightOf = (style: TextStyle) => style.lineHeight ?? Math.round(style.size * 1.4);

/** The pieces between which a line may break: after a space, and after a Chinese character with its closing marks. */
const WORD = /[!-~]* |[!-~]+|[^ -~][，。！？、；：）》」』”’…]*/gu;
/** Closing marks never begin a line: they may stick out at the end of the one before. */
const CLOSING = /^[，。！？、；：）》」』”’…]+$/;
/** How far a letter's middle lies above its baseline, as a share of the font size. */
const LETTER_MIDDLE = 0.37;

/** Breaks text into lines. `base` sets the width, the alignment and the least height of a line. */
export function setText(pieces: Piece[], base: TextStyle): TextBlock {
  const wrap = base.wrap ?? Number.POSITIVE_INFINITY;
  const lines: Omit<TextBlock, 'height'>[] = [{ runs: [], width: 0 }];
  const add = (text: string, style: TextStyle, width: number) => {
    const line = lines.at(-1)!;
    const last = line.runs.at(-1);
    if (last?.style === style) {
      last.text += text;
      last.width += width;
    } else line.runs.push({ text, style, x: line.width, y: 0, width });
    line.width += width;
  };
  const flow = (text: string, style: TextStyle) => {
    const width = ports.measureText(text, style);
    const room = wrap - lines.at(-1)!.width;
    const words = text.match(WORD) ?? [];
    if (width <= room || (room < wrap && CLOSING.test(text))) add(text, style, width);
    else if (words.length > 1) for (const word of words) flow(word, style);
    else if (room < wrap && width <= wrap) {
      lines.push({ runs: [], width: 0 });
      add(text, style, width);
    } else {
      // A word longer than a line is broken between its letters. An emoji counts as one letter.
      const letters = [...text];
      if (letters.length === 1) add(text, style, width);
      else for (const letter of letters) flow(letter, style);
    }
  };
  for (const { text, style } of pieces) {
    for (const [index, paragraph] of text.split('\n').entries()) {
      if (index) lines.push({ runs: [], width: 0 });
      if (paragraph) flow(paragraph, style);
    }
  }

  const width = base.wrap ?? Math.max(...lines.map((line) => line.width));
  const share = { left: 0, center: 0.5, right: 1 }[base.align ?? 'left'];
  let height = 0;
  for (const line of lines) {
    const size = Math.max(...line.runs.map((run) => run.style.size), 0);
    const lineHeight = Math.max(lineHeightOf(base), size > base.size ? Math.round(size * 1.4) : 0);
    for (const run of line.runs) {
      run.x += (width - line.width) * share;
      run.y = height + lineHeight / 2 + size * LETTER_MIDDLE;
    }
    height += lineHeight;
  }
  return { runs: lines.flatMap((line) => line.runs), width, height };
}
