import type { DrawStep } from '~/engine/widgets/drawing';

/** The size of the drawing that it is for. */
export const RING = 144;
const RADIUS = 63;
/** It is drawn anew so many times from empty to full. */
const STEPS = 60;
export const stepsOf = (share: number) => Math.ceil(STEPS * share);

/** The part of a ring that is full, from the top on clockwise, with one stroke over the other. */
export function ring(steps: number, ...strokes: [width: number, color: string][]): DrawStep[] {
  const points: number[] = [];
  for (let step = 0; step <= steps; step++) {
    const angle = (2 * Math.PI * step) / STEPS;
    points.push(RING / 2 + RADIUS * Math.sin(angle), RING / 2 - RADIUS * Math.cos(angle));
  }
  return steps ? strokes.map(([width, color]) => ({ kind: 'poly', open: true, points, stroke: { width, color } })) : [];
}
