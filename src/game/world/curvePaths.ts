import { FRAME } from '~/common/define/frame';
import { scattered } from '~/common/tool/random';
import { cubic, type Ease, type Point, sineOut } from '~/engine/actions';
import { headingOf } from '../fire/flight';
import { paceOf } from './fishTypes';
import type { Way } from './LineFish';

// Computed routes: curves with a fixed duration. Only callers outside the game use them, with
// `FishPathManager.createCurve`; the servers name routes of the table. Their origin is the lower left corner of the
// frame; `CurveFish` converts them to the targets' layer.

const { width: W, height: H } = FRAME;

/** The target that uses the curve. */
export interface Flyer {
  type: number;
  width: number;
  height: number;
  path: number;
  /** 0 for a single target and for the leader of a group. */
  groupIndex: number;
  /** For curve I: the number of waves instead of a random one, and whether it starts downwards. */
  waves?: number;
  startsDown?: boolean;
}
interface Leg {
  seconds: number;
  bend1: Point;
  bend2: Point;
  end: Point;
  ease?: Ease;
}
interface Curve {
  start: Point;
  legs: Leg[];
}

/** Random numbers that are the same for every client: they depend only on the seed and the range. */
class Draws {
  private seed: number;
  constructor(private readonly flyer: Flyer) {
    this.seed = flyer.path * flyer.type;
  }
  /** After this, each member of a group gets its own numbers. */
  reseed() {
    const { path, type, groupIndex } = this.flyer;
    this.seed = (path + groupIndex) * (type + groupIndex);
  }
  from(low: number, high: number) {
    return ((131497 * this.seed + 35729) % (high - low)) + low;
  }
  /** Moves a point by a random distance, up to half the range in each direction. */
  jitter({ x, y }: Point, sizeX: number, sizeY: number, range = 300): Point {
    return at(x + (this.from(0, sizeX) % range) - range / 2, y + (this.from(0, sizeY) % range) - range / 2);
  }
}

const at = (x: number, y: number): Point => ({ x, y });
const mix = (a: Point, b: Point, share: number) => at(a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share);
const leg = (seconds: number, bend1: Point, bend2: Point, end: Point): Leg => ({ seconds, bend1, bend2, end });
const straight = (seconds: number, start: Point, end: Point, ease?: Ease): Leg => ({
  ...leg(seconds, mix(start, end, 1 / 3), mix(start, end, 2 / 3), end),
  ease,
});

/** A point beside the middle of a line, at a share of half its length. */
function beside(start: Point, end: Point, share: number, side: 1 | -1): Point {
  const angle = Math.atan2(start.y - end.y, start.x - end.x) + (side * Math.PI) / 2;
  const distance = (share * Math.hypot(end.x - start.x, end.y - start.y)) / 2;
  const middle = mix(start, end, 0.5);
  return at(middle.x + distance * Math.cos(angle), middle.y + distance * Math.sin(angle));
}

/** A curve through all points except the first and the last, which only bend it. */
function spline(points: Point[], seconds: (index: number) => number, bend = 0.25): Curve {
  const legs = points.slice(1, -2).map((from, i) => {
    const [before, to, after] = [points[i]!, points[i + 2]!, points[i + 3]!];
    const bend1 = at(from.x + bend * (to.x - before.x), from.y + bend * (to.y - before.y));
    return leg(seconds(i), bend1, at(to.x - bend * (after.x - from.x), to.y - bend * (after.y - from.y)), to);
  });
  return { start: points[1]!, legs };
}

/** A way across the screen, whose ends are out of sight on both sides. Odd paths start at the left. */
function crossing({ path, width }: Flyer, draws: Draws): [start: Point, end: Point] {
  const left = at(-3 * width, draws.from(0, 86423) % H);
  const right = at(W + 3 * width, draws.from(0, 74584) % H);
  return path % 2 ? [left, right] : [right, left];
}

/** Shared by the curves J and L: which variant is used, and how long a member of a group waits. */
function variantFor({ groupIndex }: Flyer, draws: Draws) {
  draws.reseed();
  const wait = (draws.from(0, 50) - 25) / 10;
  return {
    isOdd: Math.ceil(draws.from(20, 400) / 20) % 2 === 1,
    isFromLeft: draws.from(0, 15) % 2 === 1,
    rest: (start: Point) => (groupIndex ? [straight(wait > 0 ? wait : 1.5, start, start)] : []),
  };
}

/** Curves across the whole screen, as shares of its size, by the corner where they start. Each is varied a little. */
const ACROSS: Record<'lb' | 'lt' | 'rb' | 'rt', [Point, Point, Point, Point]> = {
  lb: [at(0, 0), at(0.42, 0.15), at(0.89, 0.29), at(1, 1)],
  lt: [at(0, 0.75), at(0.28, 0.6), at(0.56, 0.25), at(1, 0.2)],
  rb: [at(1, 0), at(0.24, 0.09), at(0.6, 0.95), at(0, 1)],
  rt: [at(1, 1), at(0.3, 0.86), at(0.72, 0.08), at(0, 0)],
};
const VARIETY = 21;

/** Pixels a second. */
const STEADY = 300;
const steady = (start: Point, end: Point): Curve => ({
  start,
  legs: [straight(Math.hypot(end.x - start.x, end.y - start.y) / STEADY, start, end)],
});
function sideways({ path, width, height }: Flyer, draws: Draws, side: (x: number) => number): Curve {
  const start = at(side(-width - draws.from(0, W / 4)), height + draws.from(0, H - 1.5 * height));
  const y = draws.from(0, path) % 3 ? start.y : height + draws.from(0, H);
  return steady(start, at(side(W + width + draws.from(0, W / 4)), y));
}

type Maker = (flyer: Flyer, draws: Draws, seconds: number) => Curve;
type Ends = [start: Point, end: Point, delay: number];

/** Moves each member of a group a little away from its leader's curve. */
function spread(flyer: Flyer, draws: Draws, ends: [Point, Point], sizes: number[], range = 300, times = 50): Ends {
  const [start, end] = ends;
  if (!flyer.groupIndex) return [start, end, 0];
  draws.reseed();
  const [a = 1, b = 1, c = 1, d = 1] = sizes;
  const delay = (draws.from(0, times) - times / 2) / 10;
  return [draws.jitter(start, a, b, range), draws.jitter(end, c, d, range), delay];
}
const SIZES = [1177, 1133, 1245, 1237];

/**
 * Enters from beyond an edge and leaves beyond it. Each even variant uses another edge; the odd ones fly the same way
 * back.
 */
function roundTrip(flyer: Flyer, draws: Draws, seconds: number, variant: number, width = 1): Curve {
  const [x, y] = [width * (draws.from(0, 1177) % (W / 6)), width * (draws.from(0, 1237) % (H / 6))];
  // By the position of the edge, how far inside it the curve turns, and how far outside it starts and ends.
  const flat = (edge: number, inside: number, out: number) => [
    at(-150, out),
    ...[at(W + x, edge), at(W + x, inside), at((W + x) / 2, inside), at(-x, inside), at(-x, edge)],
    at(W + 150, out),
  ];
  const upright = (edge: number, inside: number, out: number) => [
    at(out, -150),
    ...[at(edge, H + y), at(inside, H + y), at(inside, (H + y) / 2), at(inside, -y), at(edge, -y)],
    at(out, H + 150),
  ];
  const points = [
    flat(H, H / 4 - y, H + 100),
    flat(0, (3 * H) / 4 + y, -100),
    upright(0, (3 * W) / 4 + x, -100),
    upright(W, W / 4 - x, W + 100),
  ][Math.floor(variant / 2)]!;
  if (variant % 2) points.reverse();
  const [start, end, delay] = spread(flyer, draws, [points[0]!, points[6]!], SIZES, 300 * width, 80);
  const shift = width === 1 ? delay : 0;
  return {
    start,
    legs: [
      leg(seconds / 2 + shift, points[1]!, points[2]!, points[3]!),
      leg(seconds / 2 - shift, points[4]!, points[5]!, end),
    ],
  };
}

/** For curves by `spline`: how far the whole curve of a group's member is shifted. */
const shifted = ({ groupIndex }: Flyer, draws: Draws) =>
  groupIndex ? at((draws.from(0, 541) % 150) - 75, (draws.from(0, 743) % 200) - 100) : at(0, 0);
const by = ({ x, y }: Point, dx: number, dy: number) => at(x + dx, y + dy);

export const curves = {
  /** One wave across the screen. */
  A(flyer, draws, seconds) {
    const [start, end, delay] = spread(flyer, draws, crossing(flyer, draws), [177, 133, 245, 237]);
    const middle = beside(start, end, 0.3, -1);
    const bend = beside(start, middle, 0.4, 1);
    const back = mix(bend, middle, 1.7);
    return {
      start,
      legs: [leg(seconds / 2 + delay, bend, bend, middle), leg(seconds / 2 - delay, back, back, end)],
    };
  },
  /** One arc across the screen. */
  B(flyer, draws, seconds) {
    const [start, end, delay] = spread(flyer, draws, crossing(flyer, draws), [1177, 1147, 1245, 1237], 400, 30);
    return { start, legs: [leg(seconds + delay, at(W / 4, H), at((3 * W) / 4, 0), end)] };
  },
  /** Two arcs that meet on the straight line. */
  C(flyer, draws, seconds) {
    const ends = crossing(flyer, draws);
    const isHigh = draws.from(0, 2) === 1;
    const [start, end, delay] = spread(flyer, draws, ends, SIZES);
    const middle = mix(start, end, [1 / 3, 2 / 3, 1 / 2][draws.from(0, 3)]!);
    const hop = (from: Point, to: Point, time: number, up: boolean) => {
      const y = up ? Math.max(from.y, to.y) : Math.min(from.y, to.y);
      return leg(time, at(mix(from, to, 0.25).x, y), at(mix(from, to, 0.75).x, y), to);
    };
    return {
      start,
      legs: [hop(start, middle, seconds / 2 + delay, isHigh), hop(middle, end, seconds / 2 - delay, !isHigh)],
    };
  },
  /** A loop that starts and ends at the left edge. */
  D(flyer, draws, seconds) {
    const x = -3 * flyer.width;
    const ends: [Point, Point] = [at(x, draws.from(0, 86423) % H), at(x, draws.from(0, 74584) % H)];
    const [start, end, delay] = spread(flyer, draws, ends, SIZES);
    return {
      start,
      legs: [
        leg(seconds / 2 + delay, at(W / 4, (3 * H) / 4), at((3 * W) / 4, (3 * H) / 4), at((4 * W) / 5, H / 2)),
        leg(seconds / 2 - delay, at((3 * W) / 4, 0), at(W / 4, 0), end),
      ],
    };
  },
  /** Enters from beyond an edge, flies round a point, and leaves beyond the same edge. */
  E: (flyer, draws, seconds) => roundTrip(flyer, draws, seconds, draws.from(0, 8)),
  /** The same for members of a formation: they come from all sides at once and stay closer together. */
  formation(flyer) {
    const member = { ...flyer, path: 1 };
    return roundTrip(member, new Draws(member), 25, [7, 0, 3, 4][flyer.groupIndex % 4]!, 0.5);
  },
  /** Winds upwards through the middle. */
  F(flyer, draws, seconds) {
    const [start, end, delay] = spread(flyer, draws, [at(200, -200), at(-100, H)], SIZES, 300, 20);
    const { x, y } = shifted(flyer, draws);
    const inner = [at(637, 300), at(487, 500), at(320, 378), at(427, 254), at(550, 365), at(400, 570)];
    const points = [
      by(start, -100, -100),
      by(start, x, y),
      ...inner.map((point, i) => by(point, x, i === 4 ? 0 : y)),
      by(end, x, y),
      by(end, -100, 100),
    ];
    return spline(points, () => (seconds + delay) / 9);
  },
  /** A zigzag from or to the top. */
  G(flyer, draws, seconds) {
    const ends: [Point, Point] = [at(draws.from(0, W) / 2, H + 160), at(W + 160, 260 + (draws.from(0, W) % 200))];
    const [start, end, delay] = spread(flyer, draws, ends, SIZES, 300, 20);
    const { x, y } = shifted(flyer, draws);
    const c1 = at((3 * W) / 5 + (draws.from(0, 1637) % W) / 3, start.y - 100 - (draws.from(0, 739) % 50));
    const c2 = at(W / 10 + (draws.from(0, 1327) % W) / 4, c1.y - 100 - (draws.from(0, 941) % 100));
    const c3 = at(c2.x + 150 + (draws.from(0, 2819) % 50), c2.y - 150 - (draws.from(0, 661) % 50));
    const c4 = at(c2.x, 2 * c3.y - c2.y);
    const c5 = at((end.x + c4.x) / 2, 20 + (draws.from(0, 743) % 100));
    const points = [by(start, -100, 100), start, c1, c2, c3, c4, c5, end, by(end, 100, -100)];
    if (draws.from(0, 133) % 2 === 0) points.reverse();
    return spline(
      points.map((point) => by(point, x, y)),
      (i) => seconds / 6 + (i % 2 ? -delay : delay),
    );
  },
  /** Three arcs, then leaves at the left. */
  H(flyer, draws, seconds) {
    const isFromTop = draws.from(0, 15) % 2 === 1;
    const size = 0.8 + (draws.from(0, 100) % 40) / 100;
    const height = (share: number) => H * (isFromTop ? 1 - share : share);
    const points = [
      at(W / 3, height(-0.1)),
      at(0.75 * W * size, height(0.3)),
      at(W / 4, height(0.5)),
      at(0.7 * W, height(0.7)),
    ];
    const all = isFromTop ? points.map(({ x, y }) => at(W - x, y)) : points;
    return spline(
      [all[0]!, ...all, at(-2 * flyer.width, H / 3), at(-3 * flyer.width, H / 3)],
      () => (2 * seconds) / 3,
      0.4,
    );
  },
  /** Waves across the middle. */
  I({ waves, startsDown }, draws) {
    const count = waves ?? draws.from(5, 15);
    const size = W / (2 * count);
    const height = startsDown ? -size : size;
    const start = at(-W / count, H / 2);
    const legs = Array.from({ length: 2 * (count + 2) }, (_, i) => {
      const crest = H / 2 + (i % 4 < 2 ? height : -height);
      const bend = at(start.x + (i + 0.5) * size, crest);
      return leg(20 / (2 * count), bend, bend, at(start.x + (i + 1) * size, i % 2 ? H / 2 : crest));
    });
    return { start, legs };
  },
  /** One of the curves in `ACROSS`. */
  J(flyer, draws, seconds) {
    const { isOdd, isFromLeft, rest } = variantFor(flyer, draws);
    const side = isFromLeft ? (isOdd ? 'lb' : 'lt') : isOdd ? 'rb' : 'rt';
    const lower = 0.4 * scattered(draws.from(0, 9999) % VARIETY);
    const [start, bend1, bend2, end] = ACROSS[side];
    const beyond = ({ x, y }: Point) => at(x ? W + flyer.width : -flyer.width, H * y);
    const bend = ({ x, y }: Point) => at(W * x, H * Math.abs(y - lower));
    return {
      start: beyond(start),
      legs: [...rest(beyond(start)), leg(seconds, bend(bend1), bend(bend2), beyond(end))],
    };
  },
  /** A wide arc from the left and back. */
  K({ width }, draws, seconds) {
    draws.reseed();
    const x = draws.from(0.9 * W, W);
    const points = [
      at(-width, draws.from(0, 100)),
      at(x, draws.from(0.1 * H, 0.3 * H)),
      at(x, draws.from(0.7 * H, 0.85 * H)),
      at(-width, draws.from(H - 100, H + 100)),
    ];
    return spline([points[0]!, ...points, points[3]!], () => seconds / 3, 1 / 6);
  },
  /** A U-turn. */
  L(flyer, draws, seconds) {
    const { isOdd, isFromLeft, rest } = variantFor(flyer, draws);
    const edge = isFromLeft ? -flyer.width : W + flyer.width;
    const x = isFromLeft ? W + draws.from(0, 300) : draws.from(-300, 0);
    const [near, far] = isOdd ? [0, H] : [H, 0];
    const start = at(edge, near + draws.from(-100, 100));
    const end = at(edge, far + draws.from(-100, 100));
    return { start, legs: [...rest(start), leg(seconds, at(x, near), at(x, far), end)] };
  },
  /** Flies up to the middle and stays there. */
  M({ height }, _draws, seconds) {
    const [start, middle] = [at(W / 2, -height / 2), at(W / 2, H / 2)];
    return { start, legs: [straight(2, start, middle, sineOut), straight(seconds - 2, middle, middle)] };
  },
  /** Flies down to the middle, rests, and goes on. */
  O({ height }, _draws, seconds) {
    const [start, middle, end] = [at(W / 2, H + height / 2), at(W / 2, H / 2), at(W / 2, -height / 2)];
    return {
      start,
      legs: [
        straight(3, start, middle, sineOut),
        straight(seconds - 10, middle, middle),
        straight(3, middle, end, sineOut),
      ],
    };
  },
  /** Straight lines at a steady speed: from the top, diagonally, from the left and from the right. */
  top({ path, width, height }, draws) {
    const start = at(width / 2 + draws.from(0, W - 1.5 * width), H + height + draws.from(0, H / 4));
    return steady(start, at(draws.from(0, path) % 3 ? start.x : draws.from(0, W), -height - draws.from(0, H / 3)));
  },
  slant({ path, width }, draws) {
    const [out, far] = [width + draws.from(0, W / 2), width + draws.from(0, W / 4)];
    const [from, to] = [H / 2 + draws.from(0, H / 2), draws.from(0, H)];
    return draws.from(0, path) % 2 ? steady(at(W + out, from), at(-far, to)) : steady(at(-out, from), at(W + far, to));
  },
  left: (flyer, draws) => sideways(flyer, draws, (x) => x),
  right: (flyer, draws) => sideways(flyer, draws, (x) => W - x),
} satisfies Record<string, Maker>;

/** Creates the curve with this name for a target. */
export const curveFor = (name: keyof typeof curves, flyer: Flyer): Curve =>
  curves[name](flyer, new Draws(flyer), paceOf(flyer.type).seconds);

/** Moves a target along a curve. */
export class CurveFish implements Way {
  x = 0;
  y = 0;
  angle = 180;
  hasEnded = false;
  private current = 0;
  private time = 0;
  private from: Point;

  constructor(private readonly curve: Curve) {
    this.from = curve.start;
    this.moveTo(curve.start);
  }

  advance(seconds: number) {
    this.time += seconds;
    let now = this.curve.legs[this.current];
    while (now && this.time >= now.seconds) {
      this.time -= now.seconds;
      this.from = now.end;
      now = this.curve.legs[++this.current];
    }
    this.hasEnded = !now;
    if (!now) return this.moveTo(this.from);
    const passed = this.time / now.seconds;
    const p = now.ease ? now.ease(passed) : passed;
    const { bend1, bend2, end } = now;
    const { x, y, from } = this;
    this.moveTo(at(cubic(from.x, bend1.x, bend2.x, end.x, p), cubic(from.y, bend1.y, bend2.y, end.y, p)));
    if (x !== this.x || y !== this.y) this.angle = headingOf({ x, y }, this);
  }

  private moveTo({ x, y }: Point) {
    this.x = x - W / 2;
    this.y = y - H / 2;
  }
}
