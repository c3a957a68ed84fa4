import { type Piece, setText, type TextStyle } from '../text';
import { Writing } from './writing';

const TAG = /<color=#?([0-9a-f]{6})>|<size=(\d+)>|<\/(color|size|c)>|<br\s*\/?>/gi;

/** Splits marked-up text into pieces of one style. Unknown tags count as text; tags may be unclosed or unbalanced. */
function parse(markup: string, base: TextStyle): Piece[] {
  const colors: number[] = [];
  const sizes: number[] = [];
  const pieces: Piece[] = [];
  const add = (text: string) => {
    const style = { ...base, color: colors.at(-1) ?? base.color, size: sizes.at(-1) ?? base.size };
    if (text) pieces.push({ text, style });
  };
  let end = 0;
  for (const tag of markup.matchAll(TAG)) {
    const [all, color, size, closed] = tag;
    add(markup.slice(end, tag.index));
    end = tag.index + all.length;
    if (color) colors.push(Number.parseInt(color, 16));
    else if (size) sizes.push(Number(size));
    else if (!closed) add('\n');
    else if (closed.toLowerCase() === 'size') sizes.pop();
    else colors.pop();
  }
  add(markup.slice(end));
  return pieces;
}

/** Makes text from outside safe to put into markup: its tags are shown as text. */
export const plain = (text: string) => text.replaceAll('<', '<\u200b');

/** A text with colours and sizes in it: `<color=#ffd23e>…</color>`, `<size=30>…</size>`, `<br/>`. */
export class RichText extends Writing {
  protected set(text: string, style: TextStyle) {
    return setText(parse(text, style), style);
  }
}
