import type { Run } from '../../text';
import type { DrawStep } from '../../widgets/drawing';
import { type Context, empty, newContext } from './canvas';
import { paintStep } from './shapes';
import { FONT, paintRun } from './text';
import { type Part, paintParts } from './vector';

/** What is to be painted, as plain data: a worker gets it in a message. */
export type Artwork = (
  | { kind: 'text'; runs: Run[] }
  | { kind: 'shapes'; steps: readonly DrawStep[] }
  /** Of the resource folder, as the build has written it down. */
  | { kind: 'picture'; drawing: string }
  | { kind: 'standIn'; name: string }
  /** From an address. Only the page can paint it. */
  | { kind: 'image'; image: HTMLImageElement }
) & {
  /** Where its origin lies on the canvas. */
  x?: number;
  y?: number;
  grey?: boolean;
};

/** A canvas to be made: its size in pixels, how many of them a unit of the artwork takes, and what is painted on it. */
export interface Order {
  width: number;
  height: number;
  resolution: number;
  artwork: Artwork;
}

export function paint({ width, height, resolution, artwork }: Order): Context {
  const context = newContext(width, height);
  context.scale(resolution, resolution);
  context.translate(artwork.x ?? 0, artwork.y ?? 0);
  if (artwork.kind === 'text') for (const run of artwork.runs) paintRun(context, run);
  else if (artwork.kind === 'shapes') for (const step of artwork.steps) paintStep(context, step);
  else if (artwork.kind === 'picture') paintParts(context, JSON.parse(artwork.drawing) as Part[]);
  else if (artwork.kind === 'image') context.drawImage(artwork.image, 0, 0);
  else paintStandIn(context, artwork.name, width / resolution, height / resolution);
  if (artwork.grey) fade(context);
  return context;
}

/** Shows whoever draws the pictures that one is missing, and which. */
function paintStandIn(context: Context, name: string, width: number, height: number) {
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

/** Takes the colours out of what was painted. */
function fade(context: Context) {
  const { canvas } = context;
  const { width, height } = canvas;
  const shape = newContext(width, height);
  shape.drawImage(canvas, 0, 0);
  context.resetTransform();
  context.globalCompositeOperation = 'saturation';
  context.fillStyle = '#808080';
  context.fillRect(0, 0, width, height);
  // The grey has also filled what was clear.
  context.globalCompositeOperation = 'destination-in';
  context.drawImage(shape.canvas, 0, 0);
  empty(shape.canvas);
}
