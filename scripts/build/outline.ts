/** The numbers that follow each letter of a path. */
const ARGUMENTS: Record<string, number> = { m: 2, l: 2, h: 1, v: 1, c: 6, s: 4, q: 4, t: 2, a: 7, z: 0 };
const NUMBER = /[\s,]*([+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?)/iy;
/** In arcs, two flags may follow each other without a space. */
const FLAG = /[\s,]*([01])/y;
/** How many points of each curve are measured: enough for the place of a gradient. */
const STEPS = 16;

/** The commands of a path with their numbers. Repeated commands are listed one by one. */
function* commandsOf(data: string): Generator<[letter: string, numbers: number[]]> {
  const take = (at: number, pattern: RegExp) => {
    pattern.lastIndex = at;
    return pattern.exec(data);
  };
  for (const { 0: letter, index } of data.matchAll(/[a-df-z]/gi)) {
    const kind = letter.toLowerCase();
    const count = ARGUMENTS[kind];
    if (count === undefined) throw new Error(`unknown path command "${letter}"`);
    let at = index + 1;
    let name = letter;
    do {
      const numbers: number[] = [];
      while (numbers.length < count) {
        const isFlag = kind === 'a' && (numbers.length === 3 || numbers.length === 4);
        const found = take(at, isFlag ? FLAG : NUMBER);
        // Like a browser, draws nothing after a mistake in the path.
        if (!found) return;
        numbers.push(Number(found[1]));
        at += found[0].length;
      }
      yield [name, numbers];
      // After a move, further points without a letter are lines.
      if (kind === 'm') name = letter === 'm' ? 'l' : 'L';
    } while (count && take(at, NUMBER));
  }
}

type Curve = (t: number) => [x: number, y: number];

/** An arc of an ellipse between two points, as the path syntax describes it. */
function arc(x0: number, y0: number, [rx0, ry0, turn, isLarge, isClockwise]: number[], x1: number, y1: number): Curve {
  const [cos, sin] = [Math.cos((turn! * Math.PI) / 180), Math.sin((turn! * Math.PI) / 180)];
  const x = (cos * (x0 - x1) + sin * (y0 - y1)) / 2;
  const y = (cos * (y0 - y1) - sin * (x0 - x1)) / 2;
  // Radii that are too short are stretched.
  const stretch = Math.max(1, Math.hypot(x / rx0!, y / ry0!));
  const [rx, ry] = [Math.abs(rx0!) * stretch, Math.abs(ry0!) * stretch];
  const far = (x / rx) ** 2 + (y / ry) ** 2;
  const side = Math.sqrt(Math.max(0, 1 / far - 1)) * (isLarge === isClockwise ? -1 : 1);
  const [cx, cy] = [(side * rx * y) / ry, (-side * ry * x) / rx];
  const from = Math.atan2((y - cy) / ry, (x - cx) / rx);
  let sweep = Math.atan2((-y - cy) / ry, (-x - cx) / rx) - from;
  if (isClockwise && sweep < 0) sweep += 2 * Math.PI;
  if (!isClockwise && sweep > 0) sweep -= 2 * Math.PI;
  return (t) => {
    const [u, v] = [cx + rx * Math.cos(from + t * sweep), cy + ry * Math.sin(from + t * sweep)];
    return [cos * u - sin * v + (x0 + x1) / 2, sin * u + cos * v + (y0 + y1) / 2];
  };
}

/** A Bézier curve with one control point or two. */
function bezier(points: number[]): Curve {
  const [x0 = 0, y0 = 0, x1 = 0, y1 = 0, x2 = 0, y2 = 0, x3, y3] = points;
  return (t) => {
    const s = 1 - t;
    if (x3 === undefined || y3 === undefined)
      return [s * s * x0 + 2 * s * t * x1 + t * t * x2, s * s * y0 + 2 * s * t * y1 + t * t * y2];
    const [a, b, c, d] = [s * s * s, 3 * s * s * t, 3 * s * t * t, t * t * t];
    return [a * x0 + b * x1 + c * x2 + d * x3, a * y0 + b * y1 + c * y2 + d * y3];
  };
}

type Box = [left: number, top: number, width: number, height: number];
/** Kept, since pictures use the same paths many times. */
const boxes = new Map<string, Box>();

export function boxOf(data: string): Box {
  const box = boxes.get(data) ?? measure(data);
  boxes.set(data, box);
  return box;
}

function measure(data: string): Box {
  let [x, y, startX, startY] = [0, 0, 0, 0];
  /** The last control point, which a smooth curve mirrors. */
  let control = [0, 0];
  let last = '';
  const xs: number[] = [];
  const ys: number[] = [];
  for (const [letter, numbers] of commandsOf(data)) {
    const kind = letter.toLowerCase();
    const isRelative = letter === kind;
    const end = numbers.slice(-2);
    const mirrored = (kinds: string) => (kinds.includes(last) ? [2 * x - control[0]!, 2 * y - control[1]!] : [x, y]);
    /** The command's points in absolute coordinates. */
    const points = numbers.map((value, at) => (isRelative ? value + (at % 2 ? y : x) : value));
    let curve: Curve | undefined;
    let next = points.slice(-2);
    if (kind === 'z') next = [startX, startY];
    else if (kind === 'h') next = [points[0]!, y];
    else if (kind === 'v') next = [x, isRelative ? numbers[0]! + y : numbers[0]!];
    else if (kind === 'a') {
      next = isRelative ? [end[0]! + x, end[1]! + y] : end;
      if (numbers[0] && numbers[1] && (next[0] !== x || next[1] !== y)) curve = arc(x, y, numbers, next[0]!, next[1]!);
    } else if (!'ml'.includes(kind)) {
      const first = kind === 's' ? mirrored('cs') : kind === 't' ? mirrored('qt') : [];
      const all = [x, y, ...first, ...points];
      curve = bezier(all);
      control = all.slice(-4, -2);
    }
    if (curve)
      for (let step = 1; step < STEPS; step++) {
        const [u, v] = curve(step / STEPS);
        xs.push(u);
        ys.push(v);
      }
    [x, y] = next as [number, number];
    if (kind === 'm') [startX, startY] = [x, y];
    xs.push(x);
    ys.push(y);
    last = kind;
  }
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  return [left, top, Math.max(...xs) - left, Math.max(...ys) - top];
}
