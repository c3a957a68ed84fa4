import { Component } from '../component';
import { CONTENT } from '../node';
import { ports } from '../ports';
import { breakLines, lineHeightOf, type TextStyle } from '../text';

/** A stretch of text in one look, and where it stands: from the node's top left, y down. */
export interface Run {
  text: string;
  style: TextStyle;
  x: number;
  y: number;
}

const TAG = /<color=#?([0-9a-f]{6})>|<size=(\d+)>|<(\/(?:color|size|c|b)|b)>|<br\s*\/?>|\n/gi;

/** Cuts marked-up text into stretches of one look. What is no known tag is text; tags may be left open or unbalanced. */
function parse(markup: string, base: TextStyle): (TextStyle & { text: string })[] {
  const colors: number[] = [];
  const sizes: number[] = [];
  const pieces: (TextStyle & { text: string })[] = [];
  const add = (text: string) => {
    if (text) pieces.push({ ...base, color: colors.at(-1) ?? base.color, size: sizes.at(-1) ?? base.size, text });
  };
  let end = 0;
  for (const tag of markup.matchAll(TAG)) {
    add(markup.slice(end, tag.index));
    end = tag.index + tag[0].length;
    if (tag[1]) colors.push(Number.parseInt(tag[1], 16));
    else if (tag[2]) sizes.push(Number(tag[2]));
    else if (/^<\/c/i.test(tag[0])) colors.pop();
    else if (/^<\/size/i.test(tag[0])) sizes.pop();
    else if (/^(<br|\n)/i.test(tag[0])) add('\n');
  }
  add(markup.slice(end));
  return pieces;
}

/** Text from outside as plain text within markup: no tag of it takes effect. */
export const plain = (text: string) => text.replaceAll('<', '<\u200b');

/** A text with colours and sizes in it: `<color=#ffd23e>…</color>`, `<size=30>…</size>`, `<br/>`. */
export class RichText extends Component {
  runs: Run[] = [];
  private _text: string;
  private _style: TextStyle;

  constructor(text = '', style: TextStyle = { size: 36 }) {
    super();
    this._text = text;
    this._style = style;
  }

  get text() {
    return this._text;
  }
  set text(text: string) {
    this._text = String(text ?? '');
    this.attached();
  }
  get style(): Readonly<TextStyle> {
    return this._style;
  }
  set style(style: Partial<TextStyle>) {
    this._style = { ...this._style, ...style };
    this.attached();
  }

  override attached() {
    if (!this.node) return;
    const { _style: base } = this;
    const wrap = base.wrap ?? Number.POSITIVE_INFINITY;
    const lines: { runs: Run[]; width: number }[] = [{ runs: [], width: 0 }];
    const height = lineHeightOf(base);
    for (const { text, ...style } of parse(this._text, base)) {
      if (text === '\n') {
        lines.push({ runs: [], width: 0 });
        continue;
      }
      let rest = text;
      while (rest) {
        const line = lines.at(-1)!;
        const part = fitting(rest, style, wrap - line.width, line.width === 0);
        if (part) {
          line.runs.push({ text: part, style, x: line.width, y: (lines.length - 1) * height });
          line.width += ports.measureText(part, style);
          rest = rest.slice(part.length);
        }
        if (rest) lines.push({ runs: [], width: 0 });
      }
    }
    const width = base.wrap ?? Math.max(...lines.map((line) => line.width));
    const share = base.align === 'center' ? 0.5 : base.align === 'right' ? 1 : 0;
    for (const line of lines) for (const run of line.runs) run.x += (width - line.width) * share;
    this.runs = lines.flatMap((line) => line.runs);
    this.node.setSize(width, lines.length * height);
    this.node.changed(CONTENT);
  }
}

/** As much of a text as still fits into a line; at the start of a line at least one character. */
function fitting(text: string, style: TextStyle, room: number, isFirst: boolean): string {
  if (ports.measureText(text, style) <= room) return text;
  const first = breakLines(text, style, Math.max(room, 1))[0]!;
  if (ports.measureText(first, style) <= room) return first;
  return isFirst ? first || [...text][0]! : '';
}
