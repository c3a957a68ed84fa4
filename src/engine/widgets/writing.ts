import { Component } from '../component';
import { CONTENT } from '../node';
import type { TextBlock, TextStyle } from '../text';

/** The base of labels and rich texts. Their node always has the text's size, even before anything is drawn. */
export abstract class Writing extends Component {
  /** The text as it is drawn. */
  block: TextBlock = { runs: [], width: 0, height: 0 };
  private _text: string;
  private _style: TextStyle;

  constructor(text: string | number = '', style: TextStyle = { size: 36 }) {
    super();
    this._text = String(text);
    this._style = style;
  }

  protected abstract set(text: string, style: TextStyle): TextBlock;

  get text(): string {
    return this._text;
  }
  set text(text: string | number) {
    const next = String(text ?? '');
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
    this.block = this.set(this._text, this._style);
    this.node.setSize(this.block.width, this.block.height);
    this.node.changed(CONTENT);
  }
}
