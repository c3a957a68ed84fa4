import { type Context, freeCanvas, newContext } from './canvas';

// Paints the game's pictures. The build converts each SVG file to a list of `Part`s, see `scripts/build/pictures.ts`.

/**
 * `places` is the start and the end of a linear gradient, or the centre and both radii of a radial one. `stops` are
 * positions from 0 to 1 with their colours.
 */
export type Gradient = [places: [number, number, number, number], isRadial: 0 | 1, ...stops: [number, string][]];
export type Ink = string | Gradient;
export type Matrix = [number, number, number, number, number, number];
/** A path as in SVG, an ellipse (centre and radii), or a rectangle (top left corner, size, and its corners' radii). */
export type Outline = string | [number, number, number, number] | [number, number, number, number, number, number];

export interface Shape {
  outline: Outline;
  /** Its transformation in the picture. */
  at?: Matrix;
  fill?: Ink;
  rule?: CanvasFillRule;
  stroke?: Ink;
  width?: number;
  cap?: CanvasLineCap;
  join?: CanvasLineJoin;
  dash?: number[];
  dashOffset?: number;
}
/** Parts that are painted on a canvas of their own first, and then clipped or made transparent as a whole. */
interface Group {
  parts: Part[];
  clip?: Shape[];
  alpha?: number;
  /** The box around what is visible of them, in the picture. */
  area: [left: number, top: number, right: number, bottom: number];
}
export type Part = Shape | Group;

export function paintParts(context: Context, parts: readonly Part[]) {
  for (const part of parts) {
    context.save();
    if ('parts' in part) paintGroup(context, part);
    else paintShape(context, part);
    context.restore();
  }
}

function paintGroup(context: Context, { parts, clip, alpha = 1, area }: Group) {
  // The whole picture is moved and scaled, but never turned, so the area is a rectangle on the canvas, too.
  const { a: scaleX, d: scaleY, e: x, f: y } = context.getTransform();
  const left = Math.max(0, Math.floor(area[0] * scaleX + x));
  const top = Math.max(0, Math.floor(area[1] * scaleY + y));
  const width = Math.min(context.canvas.width, Math.ceil(area[2] * scaleX + x)) - left;
  const height = Math.min(context.canvas.height, Math.ceil(area[3] * scaleY + y)) - top;
  if (width <= 0 || height <= 0) return;
  const layer = newContext(width, height);
  layer.setTransform(scaleX, 0, 0, scaleY, x - left, y - top);
  paintParts(layer, parts);
  if (clip) {
    // Removes everything outside the path. `clip` would do the same, but without smooth edges in a worker.
    const visible = new Path2D();
    for (const { outline, at } of clip) visible.addPath(pathOf(outline), at && new DOMMatrix(at));
    layer.globalCompositeOperation = 'destination-in';
    layer.fill(visible, clip[0]?.rule);
  }
  context.resetTransform();
  context.globalAlpha = alpha;
  context.drawImage(layer.canvas, left, top);
  freeCanvas(layer.canvas);
}

function paintShape(context: Context, shape: Shape) {
  const { outline, at, fill, rule, stroke, width = 1, cap = 'butt', join = 'miter', dash, dashOffset = 0 } = shape;
  if (at) context.transform(...at);
  const path = pathOf(outline);
  if (fill) drawWith(context, fill, path, (area) => context.fill(area, rule));
  if (!stroke) return;
  context.lineWidth = width;
  context.lineCap = cap;
  context.lineJoin = join;
  context.miterLimit = 4;
  if (dash) context.setLineDash(dash);
  context.lineDashOffset = dashOffset;
  drawWith(context, stroke, path, (line) => context.stroke(line));
}

function pathOf(outline: Outline) {
  if (typeof outline === 'string') return new Path2D(outline);
  const path = new Path2D();
  const [x, y, width, height, rx, ry] = outline;
  if (rx === undefined) path.ellipse(x, y, width, height, 0, 0, 2 * Math.PI);
  else if (rx) path.roundRect(x, y, width, height, { x: rx, y: ry });
  else path.rect(x, y, width, height);
  return path;
}

/**
 * Fills or strokes a path with a colour or a gradient. A canvas has only circular gradients. For an elliptic one, this
 * flattens the canvas and stretches the path by as much, so that the path keeps its shape.
 */
function drawWith(context: Context, ink: Ink, path: Path2D, draw: (path: Path2D) => void) {
  if (typeof ink === 'string') {
    context.fillStyle = context.strokeStyle = ink;
    return draw(path);
  }
  const [[x, y, toX, toY], isRadial, ...stops] = ink;
  const gradient = isRadial
    ? context.createRadialGradient(x, y, 0, x, y, toX)
    : context.createLinearGradient(x, y, toX, toY);
  for (const [offset, color] of stops) gradient.addColorStop(offset, color);
  context.fillStyle = context.strokeStyle = gradient;
  if (!isRadial || toX === toY) return draw(path);
  const flat = new DOMMatrix([1, 0, 0, toY / toX, 0, y - (y * toY) / toX]);
  const stretched = new Path2D();
  stretched.addPath(path, flat.inverse());
  context.save();
  context.transform(1, 0, 0, flat.d, 0, flat.f);
  draw(stretched);
  context.restore();
}
