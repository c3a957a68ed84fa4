/*
 * Paints a text block, whose lines are already set, as one picture on a quad. `write` sizes the
 * picture and hands `show` a key with a `paint` callback, which draws the runs one after another
 * through `paintRun`.
 */
import type { Component } from '../component';
import type { Run, TextBlock, TextStyle } from '../text';
import { Quad } from './quad';

/** For everything that is written. */
export const FONT =
  "'PingFang SC','HarmonyOS Sans SC','MiSans','Noto Sans SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif";
export const fontOf = ({ size, bold }: TextStyle) => `${bold ? 700 : 400} ${size}px ${FONT}`;

/**
 * Without the padding, 0x00ff00 would become `#ff00`, which CSS reads as a short colour with
 * alpha.
 */
export const css = (color: number) => `#${color.toString(16).padStart(6, '0')}`;

/** Writes text blocks. */
export class Letters<T extends Component> extends Quad<T> {
  /** An outline reaches beyond the block; on its left no further than there is room. */
  write(block: TextBlock, left: number, top: number, room = Number.POSITIVE_INFINITY) {
    if (!block.runs.length) return this.hide();
    this.sprite.roundPixels = true;
    // Half of an outline lies outside the letter. Size 40 with an outline of 6 gives 3 + 8 = 11.
    const margin = Math.max(...block.runs.map(({ style }) => (style.outline?.width ?? 0) / 2 + style.size / 5));
    // `paint` shifts by the same indent as `left`, so the letters stay in place when `room` cuts
    // it.
    const indent = Math.min(margin, room);
    const width = Math.ceil(indent + block.width + margin);
    const height = Math.ceil(block.height + 2 * margin);
    // Holds whatever `paintRun` reads, so blocks that look different get different keys.
    const key = block.runs.map((run) => [run.text, run.x, run.y, run.width, JSON.stringify(run.style)].join('\t'));
    this.show(
      { left: left - indent, top: top - margin, width, height },
      {
        key: `text:${indent}|${width}|${height}|${key.join('\n')}`,
        width,
        height,
        paint(context) {
          context.translate(indent, margin);
          for (const run of block.runs) paintRun(context, run);
        },
      },
    );
  }
}

function paintRun(context: CanvasRenderingContext2D, { text, style, x, y, width }: Run) {
  const { size, color = 0xffffff, gradient, outline, shadow, strike } = style;
  context.font = fontOf(style);
  context.lineJoin = 'round';
  // The outline comes first: the fill then covers its inner half.
  if (outline) {
    context.lineWidth = outline.width;
    context.strokeStyle = context.fillStyle = css(outline.color);
    if (shadow) context.strokeText(text, x, y + shadow);
    context.strokeText(text, x, y);
  }
  context.fillStyle = css(color);
  if (gradient) {
    const fill = context.createLinearGradient(0, y - size * 0.85, 0, y + size * 0.1);
    for (const [offset, stop] of gradient) fill.addColorStop(offset, css(stop));
    context.fillStyle = fill;
  }
  context.fillText(text, x, y);
  // Compared with undefined because 0 is a colour, too: black.
  if (strike === undefined) return;
  context.fillStyle = css(strike);
  context.fillRect(x - 4, y - size * 0.4, width + 8, Math.max(3, size / 9));
}
