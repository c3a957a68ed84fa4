import type { Point } from '~/engine/actions';

export interface RoutePoint extends Point {
  /** The direction from here on, clockwise from straight up. */
  angle: number;
}

/** A route relative to the middle of the frame, with the distance from its start to each point. */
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

/** Moves a target: its current position relative to the middle of the frame, and its direction. */
export interface Way extends Readonly<RoutePoint> {
  readonly hasEnded: boolean;
  advance(seconds: number): void;
}

/** Moves a target along a route. It depends on the time only, not on the number of frames. */
export class LineFish implements Way {
  x = 0;
  y = 0;
  angle = 0;
  hasEnded = false;
  private distance = 0;
  /** The current segment; it only increases. */
  private segment = 0;

  /** `speed` is in pixels a second; `delay` are the seconds to wait on the first point. */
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
    // Turns the shorter way round.
    this.angle = from.angle + (((((angle - from.angle) % 360) + 540) % 360) - 180) * share;
  }
}
