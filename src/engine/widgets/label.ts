import { Component } from '../component';
import { CONTENT } from '../node';
import { ports } from '../ports';
import { breakLines, lineHeightOf, type TextStyle } from '../text';

/** A plain text. Its node always has the text's size, also before anything is drawn. */
export class Label extends Component {
  /** The text as it is drawn, and the size of its letters after shrinking. */
  lines: string[] = [];
  fontSize = 0;
  private _text: string;
  private _style: TextStyle;

  constructor(text: string | number = '', style: TextStyle = { size: 36 }) {
    super();
    this._text = String(text);
    this._style = style;
  }

  get text(): string {
    return this._text;
  }
  set text(text: string | number) {
    const next = String(text);
    if (next === this._text) return;
    this._text = next;
    this.attached();
  }
  get style(): Readonly<TextStyle> {
    return this._style;
  }
  /** Changes the given members of the style. */
  set style(style: Partial<TextStyle>) {
    this._style = { ...this._style, ...style };
    this.attached();
  }

  override attached() {
    if (!this.node) return;
    const { _style: style } = this;
    this.lines = breakLines(this._text, style);
    const widest = Math.max(...this.lines.map((line) => ports.measureText(line, style)));
    const shrink = style.fit && widest > style.fit ? style.fit / widest : 1;
    this.fontSize = style.size * shrink;
    this.node.setSize(style.wrap ?? widest * shrink, this.lines.length * lineHeightOf(style));
    this.node.changed(CONTENT);
  }
}
