/*
 * Paints a run of text in layers from back to front: shadow, outline, letters, strike line. Each
 * covers what lies below it, so their order matters.
 */
import type { Run, TextStyle } from '../../text';
import type { Context } from './canvas';

/** The font of all texts. */
export const FONT =
  "'PingFang SC','HarmonyOS Sans SC','MiSans','Noto Sans SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif";
export const fontOf = ({ size, bold }: TextStyle) => `${bold ? 700 : 400} ${size}px ${FONT}`;

/**
 * Without the padding, 0xff would become `#ff`, which is no valid colour.
 */
export const css = (color: number) => `#${color.toString(16).padStart(6, '0')}`;

export function paintRun(context: Context, { text, style, x, y, width }: Run) {
  const { size, color = 0xffffff, gradient, outline, shadow, strike } = style;
  context.font = fontOf(style);
  context.lineJoin = 'round';
  if (outline) {
    context.lineWidth = outline.width;
    context.strokeStyle = context.fillStyle = css(outline.color);
    if (shadow) context.strokeText(text, x, y + shadow);
    // The letters cover the inner half of this line later.
    context.strokeText(text, x, y);
  }
  context.fillStyle = css(color);
  if (gradient) {
    // `y` is the baseline: at 100, with size 20, the gradient runs from 83 to 102.
    const fill = context.createLinearGradient(0, y - size * 0.85, 0, y + size * 0.1);
    for (const [offset, stop] of gradient) fill.addColorStop(offset, css(stop));
    context.fillStyle = fill;
  }
  context.fillText(text, x, y);
  // A strike colour of 0 is black, so only undefined means none.
  if (strike === undefined) return;
  context.fillStyle = css(strike);
  context.fillRect(x - 4, y - size * 0.4, width + 8, Math.max(3, size / 9));
}
