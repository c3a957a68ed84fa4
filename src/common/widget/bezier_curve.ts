export type CurvePoint = readonly [x: number, y: number];

/** The point of a Bezier curve at a parameter from 0 to 1, for any number of control points. */
export function bezier_curve(points: readonly CurvePoint[], at: number): CurvePoint {
  if (points.length === 1) return points[0]!;
  const between = points.slice(1).map(([x, y], index): CurvePoint => {
    const [fromX, fromY] = points[index]!;
    return [fromX + (x - fromX) * at, fromY + (y - fromY) * at];
  });
  return bezier_curve(between, at);
}
