import type { DrawStep } from '~/engine/widgets/drawing';

/** The width and height of the drawing that contains the ring. */
export const RING = 144;
const RADIUS = 63;
/** The number of drawings from empty to full. */
const STEPS = 60;
export const stepsOf = (share: number) => Math.ceil(STEPS * share);

/** Draws the full part of a ring, clockwise from the top. Later strokes cover earlier ones. */
export function ring(steps: number, ...strokes: [width: number, color: string][]): DrawStep[] {
  const points: number[] = [];
  for (let step = 0; step <= steps; step++) {
    const angle = (2 * Math.PI * step) / STEPS;
    points.push(RING / 2 + RADIUS * Math.sin(angle), RING / 2 - RADIUS * Math.cos(angle));
  }
  return steps ? strokes.map(([width, color]) => ({ kind: 'poly', open: true, points, stroke: { width, color } })) : [];
}
