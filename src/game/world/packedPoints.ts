import type { RoutePoint } from './LineFish';

/**
 * The points of a route, in a tenth of the space. Each column contains only the difference from the value that the two
 * before it predict.
 */
export type PackedPoints = Record<keyof RoutePoint, number[]>;

/** Numbers are stored as integers with four decimals. */
const FINE = 10_000;

const differences = (values: number[]) => values.map((value, index) => value - (values[index - 1] ?? 0));
function sums(values: number[]) {
  let sum = 0;
  return values.map((value) => {
    sum += value;
    return sum;
  });
}

export function packPoints(points: RoutePoint[]): PackedPoints {
  const column = (name: keyof RoutePoint) =>
    differences(differences(points.map((point) => Math.round(point[name] * FINE))));
  return { x: column('x'), y: column('y'), angle: column('angle') };
}

export function unpackPoints(packed: PackedPoints): RoutePoint[] {
  const [x, y, angle] = [packed.x, packed.y, packed.angle].map((column) => sums(sums(column)));
  return x!.map((_, index) => ({ x: x![index]! / FINE, y: y![index]! / FINE, angle: angle![index]! / FINE }));
}
