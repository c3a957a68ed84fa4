import { ports } from './ports';

/** How a text looks. Colours are 0xRRGGBB. */
export interface TextStyle {
  size: number;
  color?: number;
  /** From top to bottom; takes the place of the colour. */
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
  strike?: boolean;
}

export const lineHeightOf = (style: TextStyle) => style.lineHeight ?? Math.round(style.size * 1.4);

/** Breaks a text where its lines end: between Chinese characters, else between words. */
export function breakLines(text: string, style: TextStyle, wrap = style.wrap): string[] {
  const lines: string[] = [];
  for (const paragraph of text.split('\n')) {
    if (!wrap || ports.measureText(paragraph, style) <= wrap) {
      lines.push(paragraph);
      continue;
    }
    let line = '';
    for (const word of paragraph.match(/[ -~]+?(?: |(?=[^ -~])|$)|[^ -~]/g) ?? []) {
      if (line && ports.measureText(line + word, style) > wrap) {
        lines.push(line);
        line = '';
      }
      line += word;
    }
    lines.push(line);
  }
  return lines;
}
