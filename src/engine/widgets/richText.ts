import { type Piece, setText, type TextStyle } from '../text';
import { Writing } from './writing';

const TAG = /<color=#?([0-9a-f]{6})>|<size=(\d+)>|<\/(color|size|c)>|<br\s*\/?>/gi;

/** Cuts marked-up text into stretches of one look. What is no known tag is text; tags may be left open or unbalanced. */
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

/** Text from outside as plain text within markup: no tag of it takes effect. */
export const plain = (text: string) => text.replaceAll('<', '<\u200b');

/** A text with colours and sizes in it: `<color=#ffd23e>…</color>`, `<size=30>…</size>`, `<br/>`. */
export class RichText extends Writing {
  protected set(text: string, style: TextStyle) {
    return setText(parse(text, style), style);
  }
}
