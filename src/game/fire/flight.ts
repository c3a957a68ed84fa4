import type { Point } from '~/engine/actions';
import { view } from '~/engine/view';

/** The heading of an upright shot, in degrees. It is not quite 0, because a vertical line has no slope. */
export const UPRIGHT = 0.001;
/** Allowance for rounding errors, in pixels: a point on an edge may be calculated just beside it. */
const ROUNDING_ERROR = 1e-6;

/** Returns the points where a line meets the edges of the screen. */
function edges(point: Point, slope: number): Point[] {
  const start = point.y - slope * point.x;
  const ends = [
    { x: 0, y: start },
    { x: view.width, y: slope * view.width + start },
    { x: -start / slope, y: 0 },
    { x: (view.height - start) / slope, y: view.height },
  ];
  return ends.filter((end) => isOnScreen(end, ROUNDING_ERROR));
}

/** Vertical and horizontal lines count as diagonal. */
const slopeOf = (from: Point, to: Point) =>
  from.x === to.x || from.y === to.y ? 1 : (to.y - from.y) / (to.x - from.x);

export const isOnScreen = ({ x, y }: Point, slack = 0) =>
  x >= -slack && x <= view.width + slack && y >= -slack && y <= view.height + slack;

/** The direction from one point to another, in degrees clockwise from straight up. */
export const headingOf = (from: Point, to: Point) => (Math.atan2(to.x - from.x, to.y - from.y) * 180) / Math.PI;

/** Returns the point on the edge of the screen where a straight flight ends. */
export const edgeAhead = (from: Point, through: Point) =>
  edges(from, slopeOf(from, through)).find(({ y }) => (through.y - from.y) * (y - from.y) > 0);

/** Returns where a flight ends next after it has bounced off an edge. From a corner there is no way on. */
export const edgeAfterBounce = (start: Point, end: Point) =>
  edges(end, start.x === end.x || start.y === end.y ? 1 : -slopeOf(start, end)).find(
    ({ x, y }) => Math.abs(x - end.x) > ROUNDING_ERROR && Math.abs(y - end.y) > ROUNDING_ERROR,
  );
