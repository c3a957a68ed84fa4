import type { Point } from '~/engine/actions';
import { readText } from '~/engine/resources';
import { view } from '~/engine/view';
import { LineFish, type Route, type RoutePoint, routeOf } from './LineFish';
import { type PackedPoints, unpackPoints } from './packedPoints';

const TABLE = 'feiji/game/path/bezierpoints';

/** Of a target that comes without one; pixels per second. */
const SLOWEST = 20;

/** Stands in for the table as long as there is none: straight down the middle. */
const STRAIGHT = routeOf([
  { x: 0, y: 1260, angle: 180 },
  { x: 0, y: -1260, angle: 180 },
]);

const moved = (points: RoutePoint[], dx: number, dy: number) =>
  routeOf(points.map(({ x, y, angle }) => ({ x: x + dx, y: y + dy, angle })));
/** The table counts from the bottom left of the screen, the targets' layer from its middle. */
const centred = (points: RoutePoint[]) => moved(points, -view.width / 2, -view.height / 2);

/** The routes that targets fly, by the ids that the server names. */
class FishPathManagerService {
  private routes = new Map<number, Route>();

  /** Reads the table, once. */
  init() {
    if (this.routes.size) return;
    const table: { id: number; points: PackedPoints }[] = JSON.parse(readText(TABLE));
    this.setTable(table.map(({ id, points }) => ({ id, points: unpackPoints(points) })));
  }

  setTable(table: { id: number; points: RoutePoint[] }[]) {
    this.routes = new Map(table.map(({ id, points }) => [id, centred(points)]));
  }

  /** Adds a route from a file of its own. */
  loadPath(path: string, id: number) {
    const { points }: { points: PackedPoints } = JSON.parse(readText(path));
    this.routes.set(id, centred(unpackPoints(points)));
  }

  /** An id that the table lacks means one by its place in the table. */
  routeFor(path: number): Route {
    const known = this.routes.get(path);
    if (known || !this.routes.size) return known ?? STRAIGHT;
    return [...this.routes.values()][Math.abs(path) % this.routes.size]!;
  }

  /** Puts a target on its way: after a wait, and beside the route if it has a place there. */
  createFishPath(path: number, speed: number, wait = 0, { x, y }: Point = { x: 0, y: 0 }): LineFish {
    const route = this.routeFor(path);
    return new LineFish(x || y ? moved(route.points, x, y) : route, speed || SLOWEST, wait);
  }
}
export const FishPathManager = new FishPathManagerService();
