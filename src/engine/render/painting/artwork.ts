import type { Run } from '../../text';
import type { DrawStep } from '../../widgets/drawing';
import { type Context, freeCanvas, newContext } from './canvas';
import { paintStep } from './shapes';
import { FONT, paintRun } from './text';
import { type Part, paintParts } from './vector';

/** What to paint, as plain data that can be sent to a worker. */
export type Artwork = (
  | { kind: 'text'; runs: Run[] }
  | { kind: 'shapes'; steps: readonly DrawStep[] }
  /** A picture of the resource folder: the `Part`s that the build made of it, as JSON. */
  | { kind: 'picture'; drawing: string }
  /** Shows the name of a missing picture. */
  | { kind: 'placeholder'; name: string }
  /** A picture from the web, or a PNG file. Only the page can paint it. */
  | { kind: 'image'; image: ImageBitmap | HTMLImageElement }
) & {
  /** The position of its origin on the canvas. */
  x?: number;
  y?: number;
  grey?: boolean;
};

/** A canvas to paint. Its size is in pixels. */
export interface PaintJob {
  width: number;
  height: number;
  /** The canvas's pixels for each design pixel of the artwork. */
  resolution: number;
  artwork: Artwork;
}

export function paint({ width, height, resolution, artwork }: PaintJob): Context {
  const context = newContext(width, height);
  context.scale(resolution, resolution);
  context.translate(artwork.x ?? 0, artwork.y ?? 0);
  if (artwork.kind === 'text') for (const run of artwork.runs) paintRun(context, run);
  else if (artwork.kind === 'shapes') for (const step of artwork.steps) paintStep(context, step);
  else if (artwork.kind === 'picture') paintParts(context, JSON.parse(artwork.drawing) as Part[]);
  else if (artwork.kind === 'image') context.drawImage(artwork.image, 0, 0);
  else paintPlaceholder(context, artwork.name, width / resolution, height / resolution);
  if (artwork.grey) removeColors(context);
  return context;
}

function paintPlaceholder(context: Context, name: string, width: number, height: number) {
  context.fillStyle = '#8c9cff55';
  context.strokeStyle = '#ffffff';
  context.setLineDash([8, 6]);
  context.fillRect(0, 0, width, height);
  context.strokeRect(1, 1, width - 2, height - 2);
  context.font = `${Math.min(28, (1.6 * width) / name.length)}px ${FONT}`;
  context.fillStyle = '#ffffff';
  context.textAlign = 'center';
  context.fillText(name, width / 2, height / 2 + 8, width);
}

function removeColors(context: Context) {
  const { canvas } = context;
  const { width, height } = canvas;
  const original = newContext(width, height);
  original.drawImage(canvas, 0, 0);
  context.resetTransform();
  context.globalCompositeOperation = 'saturation';
  context.fillStyle = '#808080';
  context.fillRect(0, 0, width, height);
  // The grey has also filled the transparent parts. This clears them again.
  context.globalCompositeOperation = 'destination-in';
  context.drawImage(original.canvas, 0, 0);
  freeCanvas(original.canvas);
}
