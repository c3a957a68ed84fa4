import { writeFileSync } from 'node:fs';

const TARGET = 'src/resources/feiji/game/path/bezierpoints.json';
const WIDTH = 1080;
/** Pixels between the points of a route. */
const STEP = 10;

type Point = [x: number, y: number];

/**
 * The routes of the targets, as points that each curve follows, on a screen of 1080 x 1920 with y up. Both ends are
 * outside, so that nobody sees a target waiting there.
 */
const LINES: Record<number, string> = {
  1004: '-210,1500 1280.92,1500',
  1005: '1290,1500 -190.8594,1500',
  1006: '-200,1000 1280.92,1000',
  1007: '1300,1000 -190.8594,1000',
  1010: '270,2220 270,-300',
  1011: '810,2220 810,-300',
  1012: '540,2220 540,-300',
  10000: '540,2300 540,-380',
};
/** Each one also has a mirror image, with the next id. */
const CURVES: Record<number, string> = {
  // Across, in one bow
  1008: '-100,2200 -99.4,1870 -60,1350 500,1050 1000,1150 1380,1250',
  1013: '-300,2050 540,1150 1380,350',
  1015: '-300,450 540,1250 1380,1800',
  1017: '-300,850 150,1650 540,1750 930,1650 1380,850',
  1019: '-300,1800 150,950 540,850 930,950 1380,1800',
  1021: '260,2220 900,1500 900,600 260,-300',
  1023: '-300,1250 300,1250 800,1000 900,400 900,-300',
  // Winding
  2000: '200,2220 950,1600 80,950 900,350 700,-300',
  2002: '-300,1300 150,1850 540,1250 930,650 1380,1250',
  2004: '-300,1000 500,950 950,1150 800,1750 300,1750 150,1150 600,950 1380,1000',
  2006: '-300,1650 600,1750 1000,1550 1000,1100 600,900 -300,1000',
  2008: '180,2220 150,1300 350,750 730,750 930,1300 900,2220',
  2010: '150,2220 1080,1700 0,1150 1080,600 300,-300',
  2012: '1380,1650 700,1850 100,1500 250,850 900,850 950,1500 450,1600 250,1000 -300,500',
  2014: '540,2220 1000,1700 540,1250 80,800 540,350 1000,800 540,1250 80,1700 -300,1850',
  2016: '-300,1800 150,1600 300,800 780,800 930,1600 1380,1800',
  2018: '-300,1400 0,1650 360,1150 720,1650 1080,1150 1380,1400',
  2020: '750,2220 780,1350 450,900 80,1150 150,1700 650,1700 1380,1000',
  2022: '-300,1950 700,1800 1000,1250 300,950 250,450 1380,300',
  2024: '1380,700 800,700 250,900 150,1500 600,1900 1380,1700',
  // Gliding, nose down the screen
  2030: '240,2240 240,1800 960,1300 120,800 900,300 900,-320',
  2033: '-320,1450 180,1300 540,1650 900,1300 1400,1450',
  // Long routes for strong targets
  3000: '540,2300 540,1900 60,1500 1020,1100 60,700 540,100 540,-380',
  3002: '-380,1500 400,1850 1000,1500 700,900 150,1000 150,1600 900,1700 1460,1200',
  3004: '200,2300 100,1500 400,900 1000,1000 950,1600 400,1650 200,900 540,-380',
  3100: '540,2300 540,1900 1000,1600 540,1200 80,800 540,550 1000,800 540,1200 80,1600 540,1900 540,2300',
  10002: '-380,1500 200,1350 540,1600 880,1350 1460,1500',
  10004: '300,2300 150,1500 540,1050 930,1500 780,2300',
};

const pointsOf = (text: string): Point[] =>
  text.split(' ').map((pair) => {
    const [x = 0, y = 0] = pair.split(',').map(Number);
    return [x, y];
  });
const mirrored = (points: Point[]): Point[] => points.map(([x, y]) => [WIDTH - x, y]);

/** A cubic B-spline: it passes close to its points, begins and ends at the outer two, and has no sharp bends. */
function curve(points: Point[]): Point[] {
  const beyond = ([x, y]: Point, [nextX, nextY]: Point): Point => [2 * x - nextX, 2 * y - nextY];
  const all = [beyond(points[0]!, points[1]!), ...points, beyond(points.at(-1)!, points.at(-2)!)];
  const fine: Point[] = [];
  for (let i = 0; i + 3 < all.length; i++) {
    for (let t = 0; t < 1; t += 1 / 256) {
      const weights = [(1 - t) ** 3, 3 * t ** 3 - 6 * t ** 2 + 4, -3 * t ** 3 + 3 * t ** 2 + 3 * t + 1, t ** 3];
      const blend = (axis: 0 | 1) => weights.reduce((sum, weight, k) => sum + (weight * all[i + k]![axis]) / 6, 0);
      fine.push([blend(0), blend(1)]);
    }
  }
  return [...fine, points.at(-1)!];
}

/** The same curve with points at equal distances. */
function pace(way: Point[]): Point[] {
  const lengths = way.slice(1).map(([x, y], i) => Math.hypot(x - way[i]![0], y - way[i]![1]));
  const total = lengths.reduce((sum, length) => sum + length, 0);
  const count = Math.round(total / STEP);
  const even: Point[] = [way[0]!];
  let segment = 0;
  let before = 0;
  for (let i = 1; i < count; i++) {
    const distance = (total * i) / count;
    while (before + lengths[segment]! < distance) before += lengths[segment++]!;
    const share = (distance - before) / lengths[segment]!;
    const [[fromX, fromY], [toX, toY]] = [way[segment]!, way[segment + 1]!];
    even.push([fromX + (toX - fromX) * share, fromY + (toY - fromY) * share]);
  }
  return [...even, way.at(-1)!];
}

/** Adds to each point the direction of the next one, in degrees clockwise from straight up. */
function route(id: number, way: Point[]) {
  const points = pace(way);
  const heading = (i: number) => {
    const [[fromX, fromY], [toX, toY]] = [points[i]!, points[i + 1]!];
    return (Math.atan2(toX - fromX, toY - fromY) * 180) / Math.PI;
  };
  const last = points.length - 1;
  const short = (value: number, digits = 1) => Number(value.toFixed(digits));
  return {
    id,
    points: points.map(([x, y], i) => {
      const digits = i === 0 || i === last ? 4 : 1;
      return { x: short(x, digits), y: short(y, digits), angle: short(heading(Math.min(i, last - 1))) };
    }),
  };
}

/** Writes the table of routes that the targets fly. */
export function main() {
  const routes = [
    ...Object.entries(LINES).map(([id, line]) => route(Number(id), pointsOf(line))),
    ...Object.entries(CURVES).flatMap(([id, points]) => [
      route(Number(id), curve(pointsOf(points))),
      route(Number(id) + 1, curve(mirrored(pointsOf(points)))),
    ]),
  ].sort((a, b) => a.id - b.id);
  writeFileSync(TARGET, `[\n${routes.map((one) => JSON.stringify(one)).join(',\n')}\n]\n`);
  console.log(`${TARGET}: ${routes.length} routes`);
}
