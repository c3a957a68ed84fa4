import { lineHeightOf, setText, type TextStyle } from '../text';
import { Writing } from './writing';

/** A plain text. */
export class Label extends Writing {
  protected set(text: string, style: TextStyle) {
    const block = setText([{ text, style }], style);
    if (!style.fit || block.width <= style.fit) return block;
    const smaller = { ...style, size: (style.size * style.fit) / block.width, lineHeight: lineHeightOf(style) };
    return setText([{ text, style: smaller }], smaller);
  }
}
