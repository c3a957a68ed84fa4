/*
 * Checks the table of routes, how FishPathManager turns a path number into a route, the motion of
 * LineFish along a route, and the curves of groups. The tests share one manager, so it is
 * initialised before them, and a test that swaps its table has to put it back.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { readText } from '~/engine/resources';
import table from '~/resources/feiji/game/path/bezierpoints.json';
import { curveFor, curves } from './curvePaths';
import { FishPathManager } from './FishPathManager';
import { LineFish, type RoutePoint, routeOf } from './LineFish';
import { type PackedPoints, unpackPoints } from './packedPoints';

beforeAll(() => FishPathManager.init());

/**
 * The table counts from a corner of the 1080 by 1920 frame, the game from its centre: (540, 960)
 * becomes (0, 0).
 */
const start = (id: number) => {
  const { x, y } = table.find((route) => route.id === id)!.points[0]!;
  return { x: x - 540, y: y - 960 };
};

describe('the table of routes', () => {
  it('all routes cross the visible screen smoothly, and start and end outside', () => {
    for (const { id, points } of table) {
      const isOutside = ({ x, y }: RoutePoint) => Math.max(-x, x - 1080, -y, y - 1920) >= 190;
      const seen = points.filter(({ x, y }) => x > 0 && x < 1080 && y > 0 && y < 1920);
      // Folds each difference into -180 to 180, so that passing the half turn doesn't count as a
      // jump: from 170 to -170 gives -340, then 200, then 20.
      const turns = points.slice(1).map(({ angle }, i) => Math.abs(((angle - points[i]!.angle + 540) % 360) - 180));
      expect([isOutside(points[0]!), isOutside(points.at(-1)!)], `${id}`).toEqual([true, true]);
      expect(seen.length / points.length, `${id}`).toBeGreaterThan(0.5);
      expect(Math.max(...turns), `${id}`).toBeLessThan(7);
    }
  });

  it('the game loads it exactly as it was written', () => {
    // The comparison has no tolerance, so the table may have four decimals at most; packPoints
    // rounds further ones away.
    const packed: { id: number; points: PackedPoints }[] = JSON.parse(readText('feiji/game/path/bezierpoints'));
    expect(packed.map(({ id, points }) => ({ id, points: unpackPoints(points) }))).toEqual(table);
  });

  it('every id of the server leads to a route', () => {
    const ids = table.map(({ id }) => id);
    const placeOf = (path: number) => {
      const { x, y } = FishPathManager.createFishPath(path, 100);
      return { x, y };
    };
    expect(placeOf(2004)).toEqual(start(2004));
    // A number that is no id is a position in the table, without its sign and starting over past
    // the end.
    expect(placeOf(7)).toEqual(start(ids[7]!));
    expect(placeOf(-7)).toEqual(start(ids[7]!));
    expect(placeOf(ids.length + 3)).toEqual(start(ids[3]!));
    // Without routes, a target gets a fixed place 300 above the frame. The curves tested below use
    // the same manager, hence the reset.
    FishPathManager.setTable([]);
    expect(placeOf(2004)).toEqual({ x: 0, y: 1260 });
    FishPathManager.setTable(table);
  });
});

describe('a target on its route', () => {
  // The sides are 100 and 50 long. At a speed of 10, the corner comes after 10 seconds and the end
  // after 15.
  const corner = routeOf([
    { x: 0, y: 0, angle: 90 },
    { x: 100, y: 0, angle: 180 },
    { x: 100, y: -50, angle: 180 },
  ]);

  it('depends on the time, not on the number of frames', () => {
    const [smooth, jerky] = [new LineFish(corner, 10), new LineFish(corner, 10)];
    for (let i = 0; i < 120; i++) smooth.advance(0.1);
    jerky.advance(12);
    expect([jerky.x, jerky.y, jerky.angle]).toEqual([100, -20, 180]);
    expect(smooth.y).toBeCloseTo(-20);
  });

  it('waits first, and ends only after the last point', () => {
    const way = new LineFish(corner, 10, 1.5);
    way.advance(1);
    expect(way.x).toBe(0);
    way.advance(1);
    expect(way.x).toBe(5);
    // Of 16.5 seconds, 1.5 were spent waiting; the other 15 lead exactly onto the last point,
    // which doesn't end the route yet.
    way.advance(14.5);
    expect([way.x, way.y, way.hasEnded]).toEqual([100, -50, false]);
    way.advance(0.01);
    expect([way.x, way.y, way.hasEnded]).toEqual([100, -50, true]);
  });

  it('turns the shorter way round', () => {
    const way = new LineFish(
      routeOf([
        { x: 0, y: 0, angle: 170 },
        { x: 10, y: 0, angle: -170 },
      ]),
      1,
    );
    // Halfway from 170 to -170 is 180; a plain average would give 0.
    way.advance(5);
    expect(way.angle).toBeCloseTo(180);
  });
});

it("the curves of a group's members differ, and all of them end", () => {
  const flyer = { type: 9, width: 92, height: 129, path: 7, groupIndex: 0 };
  for (const name of Object.keys(curves) as (keyof typeof curves)[]) {
    for (const path of [7, 8, 1021]) {
      const way = FishPathManager.createCurve(name, { ...flyer, path });
      for (let seconds = 0; seconds < 200 && !way.hasEnded; seconds += 0.25) way.advance(0.25);
      expect([way.hasEnded, Number.isFinite(way.x + way.y + way.angle)], name).toEqual([true, true]);
    }
  }
  expect(curveFor('A', { ...flyer, groupIndex: 2 })).not.toEqual(curveFor('A', { ...flyer, groupIndex: 3 }));
  expect(curveFor('A', flyer)).toEqual(curveFor('A', flyer));
});
