import type { Point } from '~/engine/actions';
import { view } from '~/engine/view';

const { width, height } = view;
/** In degrees: no shot flies exactly upright, since the lines of its way need a slope. */
export const UPRIGHT = 0.001;
/** What lies on an edge may miss it by a hair. */
const HAIR = 1e-6;

/** Where a line meets the four edges of the screen; of what is exactly upright or level the slope is taken as 1. */
function edges(point: Point, slope: number): Point[] {
  const start = point.y - slope * point.x;
  const ends = [
    { x: 0, y: start },
    { x: width, y: slope * width + start },
    { x: -start / slope, y: 0 },
    { x: (height - start) / slope, y: height },
  ];
  return ends.filter((end) => isOnScreen(end, HAIR));
}

const slopeOf = (from: Point, to: Point) =>
  from.x === to.x || from.y === to.y ? 1 : (to.y - from.y) / (to.x - from.x);

export const isOnScreen = ({ x, y }: Point, slack = 0) =>
  x >= -slack && x <= width + slack && y >= -slack && y <= height + slack;

/** In degrees, clockwise from straight up. */
export const headingOf = (from: Point, to: Point) => (Math.atan2(to.x - from.x, to.y - from.y) * 180) / Math.PI;

/** The edge that a straight flight through a point ends at. */
export const edgeAhead = (from: Point, through: Point) =>
  edges(from, slopeOf(from, through)).find(({ y }) => (through.y - from.y) * (y - from.y) > 0);

/** The edge that a flight goes to after it bounced off the one that it ended at; none from a corner. */
export const edgeAfterBounce = (start: Point, end: Point) =>
  edges(end, start.x === end.x || start.y === end.y ? 1 : -slopeOf(start, end)).find(
    ({ x, y }) => Math.abs(x - end.x) > HAIR && Math.abs(y - end.y) > HAIR,
  );
