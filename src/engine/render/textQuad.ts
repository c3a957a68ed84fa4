import type { Component } from '../component';
import type { TextBlock } from '../text';
import { Quad } from './quad';

/** Draws a block of text. */
export class TextQuad<T extends Component> extends Quad<T> {
  /** The texts' outlines reach beyond the block, on its left by at most `room` design pixels. */
  write(block: TextBlock, left: number, top: number, room = Number.POSITIVE_INFINITY) {
    const { runs } = block;
    if (!runs.length) return this.hide();
    this.sprite.roundPixels = true;
    const margin = Math.max(...runs.map(({ style }) => (style.outline?.width ?? 0) / 2 + style.size / 5));
    const indent = Math.min(margin, room);
    const width = Math.ceil(indent + block.width + margin);
    const height = Math.ceil(block.height + 2 * margin);
    const key = runs.map((run) => [run.text, run.x, run.y, run.width, JSON.stringify(run.style)].join('\t'));
    this.show(
      { left: left - indent, top: top - margin, width, height },
      {
        key: `text:${indent}|${width}|${height}|${key.join('\n')}`,
        width,
        height,
        artwork: { kind: 'text', runs, x: indent, y: margin },
      },
    );
  }
}
