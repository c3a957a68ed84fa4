/*
 * Sets the text in one style, then once more in a smaller size if it came out wider than `fit`.
 */
import { lineHeightOf, setText, type TextStyle } from '../text';
import { Writing } from './writing';

const PAIR = /^(\p{Script=Han})(\p{Script=Han})$/u;

/** A plain text. */
export class Label extends Writing {
  protected set(whole: string, style: TextStyle) {
    const text = style.apart ? whole.replace(PAIR, '$1 $2') : whole;
    const block = setText([{ text, style }], style);
    if (!style.fit || block.width <= style.fit) return block;
    // Size 40 at width 400 with a fit of 300 gives size 30; the line height stays that of the full
    // size.
    const smaller = { ...style, size: (style.size * style.fit) / block.width, lineHeight: lineHeightOf(style) };
    return setText([{ text, style: smaller }], smaller);
  }
}
