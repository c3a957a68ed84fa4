import type { Point } from '~/engine/actions';

export interface RoutePoint extends Point {
  /** Heading from here on, clockwise from straight up. */
  angle: number;
}

/** A way across the screen, measured from its middle, with the distance from its start to each point. */
export interface Route {
  points: RoutePoint[];
  distances: number[];
}

export function routeOf(points: RoutePoint[]): Route {
  let distance = 0;
  const distances = points.map((point, index) => {
    const before = points[index - 1];
    if (before) distance += Math.hypot(point.x - before.x, point.y - before.y);
    return distance;
  });
  return { points, distances };
}

/** What leads a target: where it is by now, measured from the middle of the screen, and where it heads. */
export interface Way extends Readonly<RoutePoint> {
  readonly hasEnded: boolean;
  advance(seconds: number): void;
}

/** Leads a target along a route. What counts is the time that has passed, never the number of frames. */
export class LineFish implements Way {
  x = 0;
  y = 0;
  angle = 0;
  hasEnded = false;
  private distance = 0;
  /** The segment that it is on; a route is never flown backwards. */
  private segment = 0;

  /** `speed` in pixels per second; `delay` is how long it waits on the first point. */
  constructor(
    private readonly route: Route,
    private readonly speed: number,
    private delay = 0,
  ) {
    this.place();
  }

  advance(seconds: number) {
    const waited = Math.min(this.delay, seconds);
    this.delay -= waited;
    this.distance += (seconds - waited) * this.speed;
    this.place();
  }

  private place() {
    const { points, distances } = this.route;
    while (this.segment < points.length - 1 && distances[this.segment + 1]! < this.distance) this.segment++;
    const from = points[this.segment]!;
    const next = points[this.segment + 1];
    this.hasEnded = !next;
    const start = distances[this.segment]!;
    const length = next ? distances[this.segment + 1]! - start : 0;
    const share = length ? (this.distance - start) / length : 0;
    const { x, y, angle } = next ?? from;
    this.x = from.x + (x - from.x) * share;
    this.y = from.y + (y - from.y) * share;
    // The short way round, so that a target never whirls.
    this.angle = from.angle + (((((angle - from.angle) % 360) + 540) % 360) - 180) * share;
  }
}
