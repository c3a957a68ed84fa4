import { FRAME } from '~/common/define/frame';
import type { Point } from '~/engine/actions';
import { readText } from '~/engine/resources';
import { CurveFish, curveFor, type curves, type Flyer } from './curvePaths';
import { LineFish, type Route, type RoutePoint, routeOf, type Way } from './LineFish';
import { type PackedPoints, unpackPoints } from './packedPoints';

const TABLE = 'feiji/game/path/bezierpoints';

/** The speed of targets without one, in pixels a second. */
const SLOWEST = 20;

/** Used until the table is loaded: straight down the middle. */
const STRAIGHT = routeOf([
  { x: 0, y: 1260, angle: 180 },
  { x: 0, y: -1260, angle: 180 },
]);

const moved = (points: RoutePoint[], dx: number, dy: number) =>
  routeOf(points.map(({ x, y, angle }) => ({ x: x + dx, y: y + dy, angle })));
/** The table's origin is the lower left corner of the frame, that of the targets' layer is its middle. */
const centred = (points: RoutePoint[]) => moved(points, -FRAME.width / 2, -FRAME.height / 2);

/** The routes of the targets, by the ids that the server sends. */
class FishPathManagerService {
  private routes = new Map<number, Route>();

  /** Loads the table, once. */
  init() {
    if (this.routes.size) return;
    const table: { id: number; points: PackedPoints }[] = JSON.parse(readText(TABLE));
    this.setTable(table.map(({ id, points }) => ({ id, points: unpackPoints(points) })));
  }

  setTable(table: { id: number; points: RoutePoint[] }[]) {
    this.routes = new Map(table.map(({ id, points }) => [id, centred(points)]));
  }

  /** An unknown id is used as an index in the table. */
  routeFor(path: number): Route {
    const known = this.routes.get(path);
    if (known || !this.routes.size) return known ?? STRAIGHT;
    return [...this.routes.values()][Math.abs(path) % this.routes.size]!;
  }

  /** The movement of a target: after a wait, and shifted beside the route if needed. */
  createFishPath(path: number, speed: number, wait = 0, { x, y }: Point = { x: 0, y: 0 }): LineFish {
    const route = this.routeFor(path);
    return new LineFish(x || y ? moved(route.points, x, y) : route, speed || SLOWEST, wait);
  }

  // For callers outside the game: the phone app, host pages and the console

  /** A computed route in place of one in the table. `FishManager.createSpecificFish` takes it as `way`. */
  createCurve(name: keyof typeof curves, flyer: Flyer): Way {
    return new CurveFish(curveFor(name, flyer));
  }

  /** Adds a route from a separate file. */
  loadPath(path: string, id: number) {
    const { points }: { points: PackedPoints } = JSON.parse(readText(path));
    this.routes.set(id, centred(unpackPoints(points)));
  }
}
export const FishPathManager = new FishPathManagerService();
