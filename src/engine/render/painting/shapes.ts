/*
 * Measures and paints drawings given as steps, each a form with an optional fill and stroke.
 * `boundsOf` tells how much room the steps take, and `paintStep` puts one of them on a context.
 * Both rely on `boxOf`, whose box also stretches a step's gradient. The path is traced once and
 * serves the fill first, then the stroke, which therefore covers the fill's edge.
 */
import type { DrawStep, Form, Paint } from '../../widgets/drawing';
import type { Context } from './canvas';

function boxOf(form: Form): [left: number, top: number, right: number, bottom: number] {
  if (form.kind === 'roundRect') return [form.x, form.y, form.x + form.w, form.y + form.h];
  if (form.kind === 'circle') return [form.x - form.r, form.y - form.r, form.x + form.r, form.y + form.r];
  if (form.kind === 'ellipse') return [form.x - form.rx, form.y - form.ry, form.x + form.rx, form.y + form.ry];
  const xs = form.points.filter((_, index) => index % 2 === 0);
  const ys = form.points.filter((_, index) => index % 2 === 1);
  return [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)];
}

/** The box around all steps with their strokes, in whole design pixels. */
export function boundsOf(steps: readonly DrawStep[]) {
  const boxes = steps.map((step) => {
    // Half of a stroke lies outside its form, so the full width leaves a margin: a circle at x 10
    // with radius 5 and a stroke of 2 spans 3 to 17.
    const edge = step.stroke ? step.stroke.width : 0;
    const [left, top, right, bottom] = boxOf(step);
    return [left - edge, top - edge, right + edge, bottom + edge] as const;
  });
  const x = Math.floor(Math.min(...boxes.map(([left]) => left)));
  const y = Math.floor(Math.min(...boxes.map(([, top]) => top)));
  const right = Math.ceil(Math.max(...boxes.map((box) => box[2])));
  const bottom = Math.ceil(Math.max(...boxes.map((box) => box[3])));
  return { x, y, width: right - x, height: bottom - y };
}

function trace(context: Context, form: Form) {
  context.beginPath();
  if (form.kind === 'roundRect') context.roundRect(form.x, form.y, form.w, form.h, Math.max(0, form.r));
  else if (form.kind === 'circle') context.arc(form.x, form.y, form.r, 0, 2 * Math.PI);
  else if (form.kind === 'ellipse') context.ellipse(form.x, form.y, form.rx, form.ry, 0, 0, 2 * Math.PI);
  else {
    // On an empty path the first `lineTo` only sets the starting point.
    for (let i = 0; i < form.points.length; i += 2) context.lineTo(form.points[i]!, form.points[i + 1]!);
    if (!form.open) context.closePath();
  }
}

export function paintStep(context: Context, step: DrawStep) {
  const { fill, alpha = 1, stroke } = step;
  trace(context, step);
  if (fill) {
    context.save();
    context.globalAlpha = alpha;
    // Gradients run from 0 to 1 over the shape's box. The path was traced before, so this doesn't change it.
    const [left, top, right, bottom] = boxOf(step);
    context.translate(left, top);
    // A level or upright line has a box with a side of 0, and scaling by 0 would leave nothing to
    // paint.
    context.scale(right - left || 1, bottom - top || 1);
    context.fillStyle = fillStyleOf(context, fill);
    context.fill();
    context.restore();
  }
  // The fill's scale is undone by now; it would distort the line's width.
  if (stroke) {
    context.save();
    context.globalAlpha = stroke.alpha ?? 1;
    context.lineWidth = stroke.width;
    context.lineJoin = context.lineCap = 'round';
    context.strokeStyle = stroke.color;
    context.stroke();
    context.restore();
  }
}

function fillStyleOf(context: Context, paint: Paint) {
  if (typeof paint === 'string') return paint;
  const gradient = paint.radial
    ? context.createRadialGradient(0.5, 0.5, 0, 0.5, 0.5, 0.5)
    : context.createLinearGradient(0, 0, 0, 1);
  for (const [offset, color] of paint.stops) gradient.addColorStop(offset, color);
  return gradient;
}
