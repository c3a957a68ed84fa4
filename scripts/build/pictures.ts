/*
 * Turns the text of an SVG into plain data for drawing: shapes with an outline, a matrix and inks,
 * and groups that share a clip or an opacity. The text first becomes a tree of elements. The
 * converter then records the elements that have an id, and walks the tree from the root, handing
 * down the inherited style and the combined matrix. References are looked up in that record, so it
 * must be complete before the walk begins. Unsupported tags, attributes, colours and
 * transformations throw instead of being skipped.
 */
import type { Gradient, Ink, Matrix, Outline, Part, Shape } from '../../src/engine/render/painting/vector.ts';
import { boxOf } from './outline.ts';

/** The elements that `painting/vector.ts` supports. Any other one in a picture fails the build. */
const ELEMENTS = 'svg defs g use path circle ellipse rect clipPath linearGradient radialGradient stop'.split(' ');
/** Attributes that an element inherits from its parent. */
const INHERITED =
  'fill fill-opacity fill-rule stroke stroke-opacity stroke-width stroke-linecap stroke-linejoin stroke-dasharray stroke-dashoffset'.split(
    ' ',
  );
/**
 * An attribute outside this set, such as `style` or `class`, stops the conversion, because
 * ignoring it could change the look unnoticed.
 */
const ATTRIBUTES = new Set([
  ...INHERITED,
  ...'xmlns width height viewBox id href x y cx cy r rx ry d transform opacity clip-path'.split(' '),
  ...'x1 y1 x2 y2 gradientUnits offset stop-color stop-opacity'.split(' '),
]);

type Attributes = Record<string, string | undefined>;
interface Element {
  tag: string;
  attributes: Attributes;
  children: Element[];
}

/**
 * Keeps the open elements on a stack whose last entry is the parent of the next tag. An end tag
 * just pops the stack, without comparing names. Text between tags is ignored.
 */
function parse(text: string): Element {
  const top: Element = { tag: '', attributes: {}, children: [] };
  const open = [top];
  for (const [, end, tag = '', members = '', closed] of text
    .replace(/<!--.*?-->|<\?.*?\?>/gs, '')
    .matchAll(/<(\/?)([\w:-]+)((?:\s+[\w:-]+\s*=\s*"[^"]*")*)\s*(\/?)>/g)) {
    if (end) {
      open.pop();
      continue;
    }
    if (!ELEMENTS.includes(tag)) throw new Error(`the painter doesn't support <${tag}>`);
    const attributes = Object.fromEntries(
      [...members.matchAll(/([\w:-]+)\s*=\s*"([^"]*)"/g)].map(([, name, value]) => [name, value]),
    );
    const strange = Object.keys(attributes).find((name) => !ATTRIBUTES.has(name));
    if (strange) throw new Error(`the painter doesn't support "${strange}" of <${tag}>`);
    const element = { tag, attributes, children: [] };
    open.at(-1)!.children.push(element);
    if (!closed) open.push(element);
  }
  const [svg] = top.children;
  // After a complete document only the artificial top is left on the stack; a longer stack means
  // that an element was never closed.
  if (svg?.tag !== 'svg' || open.length > 1) throw new Error('incomplete SVG');
  return svg;
}

const round = (value: number) => Math.round(value * 1e4) / 1e4;
/**
 * The default replaces only a missing attribute. Text with a unit, such as `12px` or `50%`,
 * throws.
 */
const numberOf = (text: string | undefined, otherwise = 0) => {
  const value = text === undefined ? otherwise : Number(text);
  if (Number.isNaN(value)) throw new Error(`"${text}" is not a number`);
  return value;
};
/**
 * A sign can start a new number without a separator, so `1-2` gives 1 and -2.
 */
const numbersIn = (text: string) => (text.match(/[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?/gi) ?? []).map(Number);

/**
 * The matrix that changes nothing. In this order of members, a point moves to x' = a·x + c·y + e
 * and y' = b·x + d·y + f.
 */
const ORIGIN: Matrix = [1, 0, 0, 1, 0, 0];
/** Combines two transformations; the second one is applied first. */
const join = ([a, b, c, d, e, f]: Matrix, [g, h, i, j, k, l]: Matrix): Matrix => [
  a * g + c * h,
  b * g + d * h,
  a * i + c * j,
  b * i + d * j,
  a * k + c * l + e,
  b * k + d * l + f,
];

/**
 * Joins the list from left to right, so the last entry acts on a point first: `translate(10)
 * scale(2)` takes x = 3 to 6, and then to 16.
 */
function matrixOf(transform = ''): Matrix {
  let matrix = ORIGIN;
  for (const [, name, list = ''] of transform.matchAll(/(\w+)\s*\(([^)]*)\)/g)) {
    const [a = 0, b, c = 0, ...rest] = numbersIn(list);
    const turn = (a * Math.PI) / 180;
    if (name === 'translate') matrix = join(matrix, [1, 0, 0, 1, a, b ?? 0]);
    else if (name === 'scale') matrix = join(matrix, [a, 0, 0, b ?? a, 0, 0]);
    else if (name === 'matrix') matrix = join(matrix, [a, b!, c, ...rest] as Matrix);
    else if (name === 'rotate') {
      // Turns around the point (b, c): the last of these three matrices moves that point to the
      // origin, and the first moves it back. With `rotate(90 10 0)`, (12, 0) becomes (2, 0), then
      // (0, 2), then (10, 2).
      matrix = join(matrix, [1, 0, 0, 1, b ?? 0, c]);
      matrix = join(matrix, [Math.cos(turn), Math.sin(turn), -Math.sin(turn), Math.cos(turn), 0, 0]);
      matrix = join(matrix, [1, 0, 0, 1, -(b ?? 0), -c]);
    } else throw new Error(`the painter doesn't support "${name}(…)"`);
  }
  return matrix;
}

/** A colour of six or three digits, with its opacity. */
function colorOf(color: string, opacity: number) {
  const digits = /^#([\da-f]{6}|[\da-f]{3})$/i.exec(color)?.[1];
  if (!digits) throw new Error(`the painter doesn't support the colour "${color}"`);
  const long = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const alpha = Math.round(opacity * 255);
  // Full opacity adds no digits, while 0.5 gives 128 and so the ending `80`. There are always six
  // digits for the colour itself, which `fadeColor` relies on when it cuts the text.
  return `#${long}${alpha < 255 ? alpha.toString(16).padStart(2, '0') : ''}`.toLowerCase();
}

/**
 * The form of the result tells the kinds apart: text for a path, four numbers for an ellipse by
 * centre and radii, six for a rectangle with its corner radii.
 */
function outlineOf({ tag, attributes }: Element): Outline | undefined {
  const at = (name: string) => numberOf(attributes[name]);
  if (tag === 'path') return attributes.d;
  if (tag === 'circle') return [at('cx'), at('cy'), at('r'), at('r')];
  if (tag === 'ellipse') return [at('cx'), at('cy'), at('rx'), at('ry')];
  if (tag !== 'rect') return undefined;
  // If only one corner radius is given, it counts for both directions. Below, each is limited to
  // half the side: 8 becomes 5 on a width of 10.
  const [rx, ry] = [attributes.rx ?? attributes.ry, attributes.ry ?? attributes.rx].map((text) => numberOf(text));
  const [width, height] = [at('width'), at('height')];
  return [at('x'), at('y'), width, height, Math.min(rx!, width / 2), Math.min(ry!, height / 2)];
}

/**
 * The box is in the shape's own coordinates, before its matrix. An ellipse [5, 5, 2, 3] gives [3,
 * 2, 4, 6].
 */
function areaOf(outline: Outline): [left: number, top: number, width: number, height: number] {
  if (typeof outline === 'string') return boxOf(outline);
  const [x, y, a, b] = outline;
  return outline.length === 6 ? [x, y, a, b] : [x - a, y - b, 2 * a, 2 * b];
}

/** Converts an SVG to shapes for the game's painter. Resolves references, inherited attributes and relative values. */
class Converter {
  private readonly named = new Map<string, Element>();
  readonly width: number;
  readonly height: number;
  readonly parts: Part[];

  constructor(text: string) {
    const svg = parse(text);
    // Comes before any drawing, since an element may refer to one that is defined later in the
    // text.
    this.collect(svg);
    const [x = 0, y = 0, width = 1, height = 1] = numbersIn(svg.attributes.viewBox ?? '');
    this.width = numberOf(svg.attributes.width, width);
    this.height = numberOf(svg.attributes.height, height);
    // Fits the whole view box into the middle of the picture.
    const scale = Math.min(this.width / width, this.height / height);
    // A view box of 100 × 50 in a picture of 200 × 200 gets the scale 2 and moves down by 50, half
    // of the height left over.
    const place = [scale, 0, 0, scale, (this.width - width * scale) / 2, (this.height - height * scale) / 2] as Matrix;
    const view = join(place, [1, 0, 0, 1, -x, -y]);
    this.parts = svg.children.flatMap((child) => this.draw(child, { fill: '#000' }, view));
  }

  private collect(element: Element) {
    if (element.attributes.id) this.named.set(element.attributes.id, element);
    for (const child of element.children) this.collect(child);
  }
  /**
   * Takes both forms of a reference, `#name` from `href` and `url(#name)` from paints and clips.
   */
  private find(reference = '') {
    const name = /^(?:url\()?#([^)]+)\)?$/.exec(reference)?.[1] ?? '';
    const element = this.named.get(name);
    if (!element) throw new Error(`there is no element "${reference}"`);
    return element;
  }

  private draw(element: Element, outer: Attributes, place: Matrix): Part[] {
    const { tag, attributes, children } = element;
    // Definitions draw nothing where they stand; their content is used only through a reference.
    if (['defs', 'clipPath', 'linearGradient', 'radialGradient'].includes(tag)) return [];
    // A copy, so that the attributes of this element reach its children but not its siblings.
    const style = { ...outer };
    for (const name of INHERITED) if (attributes[name] !== undefined) style[name] = attributes[name];
    const at = join(place, matrixOf(attributes.transform));
    let parts: Part[];
    if (tag === 'use') {
      // The offset of a `use` is joined after its own transformation, so it is turned and scaled
      // along with the content.
      const moved = join(at, [1, 0, 0, 1, numberOf(attributes.x), numberOf(attributes.y)]);
      parts = this.draw(this.find(attributes.href), style, moved);
    } else if (tag === 'g') parts = children.flatMap((child) => this.draw(child, style, at));
    else parts = this.shapeOf(element, style, at);
    if (!parts.length) return parts;
    // Opacity isn't inherited but applied once to the finished parts. Handing it down would let
    // overlapping children show through each other.
    parts = fade(parts, numberOf(attributes.opacity, 1));
    if (!attributes['clip-path']) return parts;
    const clip = this.clipOf(attributes['clip-path'], at);
    return [{ parts, clip, area: boundsOf(clip) }];
  }

  private clipOf(reference: string, at: Matrix): Shape[] {
    // The black fill only keeps the shapes from being dropped as invisible; the clip takes over no
    // colour. The matrix is that of the clipped element, with its own transformation.
    const shapes = this.find(reference).children.flatMap((child) => this.draw(child, { fill: '#000' }, at));
    return shapes.map((shape) => {
      if ('parts' in shape) throw new Error('the painter clips with plain shapes only');
      return { outline: shape.outline, at: shape.at, rule: shape.rule };
    });
  }

  private shapeOf(element: Element, style: Attributes, at: Matrix): Part[] {
    const outline = outlineOf(element);
    if (!outline) throw new Error(`<${element.tag}> has nothing to draw`);
    const shape: Shape = { outline };
    // Without a matrix the shape stays where it is, and `boundsOf` then falls back to `ORIGIN`.
    if (at.some((value, index) => value !== ORIGIN[index])) shape.at = at.map(round) as Matrix;
    shape.fill = this.inkOf(style.fill, numberOf(style['fill-opacity'], 1), outline);
    if (shape.fill && style['fill-rule'] === 'evenodd') shape.rule = 'evenodd';
    const width = numberOf(style['stroke-width'], 1);
    shape.stroke = width ? this.inkOf(style.stroke, numberOf(style['stroke-opacity'], 1), outline) : undefined;
    if (shape.stroke) {
      if (isOval(shape.stroke)) throw new Error('the painter strokes with round gradients only');
      shape.width = width;
      shape.cap = style['stroke-linecap'] as CanvasLineCap;
      shape.join = style['stroke-linejoin'] as CanvasLineJoin;
      const dash = style['stroke-dasharray'];
      if (dash && dash !== 'none') {
        shape.dash = numbersIn(dash);
        shape.dashOffset = numberOf(style['stroke-dashoffset']);
      }
    }
    // A shape with neither ink is left out, so callers must expect an empty list.
    return shape.fill || shape.stroke ? [shape] : [];
  }

  /**
   * Needs the outline because gradients are by default placed in fractions of the shape's box. The
   * result is in the shape's own coordinates.
   */
  private inkOf(paint: string | undefined, opacity: number, outline: Outline): Ink | undefined {
    if (!paint || paint === 'none') return undefined;
    if (!paint.startsWith('url')) return colorOf(paint, opacity);
    const { tag, attributes, children } = this.find(paint);
    const isFree = attributes.gradientUnits === 'userSpaceOnUse';
    // With `userSpaceOnUse` the coordinates are absolute already, and this unit box leaves them
    // unchanged.
    const [left, top, width, height] = isFree ? [0, 0, 1, 1] : areaOf(outline);
    // On a shape without area a gradient draws nothing.
    if (!width || !height) return undefined;
    const at = (name: string, otherwise: number) => numberOf(attributes[name], otherwise);
    const stops = children.map(({ attributes: stop }): [number, string] => [
      numberOf(stop.offset),
      colorOf(stop['stop-color'] ?? '#000', numberOf(stop['stop-opacity'], 1) * opacity),
    ]);
    if (tag === 'radialGradient') {
      const [x, y, r] = [left + at('cx', 0.5) * width, top + at('cy', 0.5) * height, at('r', 0.5)];
      return [[x, y, r * width, r * height].map(round) as Gradient[0], 1, ...stops];
    }
    const [x, y] = [at('x1', 0), at('y1', 0)];
    // If the box isn't square, SVG skews the gradient. Finds the line on which a canvas draws the same colours.
    const [dx, dy] = [(at('x2', 1) - x) / width, (at('y2', 0) - y) / height];
    // A factor for (dx, dy), which is perpendicular to the lines of equal colour. For a diagonal
    // on a box of 200 × 100, dx is 0.005, dy 0.01 and the factor 16000, so the line runs by (80,
    // 160). The corner (200, 100) then lies exactly at its end, and (200, 0) halfway.
    const length = ((dx * width) ** 2 + (dy * height) ** 2) / (dx ** 2 + dy ** 2);
    const [fromX, fromY] = [left + x * width, top + y * height];
    return [[fromX, fromY, fromX + dx * length, fromY + dy * length].map(round) as Gradient[0], 0, ...stops];
  }
}

/**
 * Holds the right and bottom edges, unlike `areaOf`, which returns width and height.
 */
type Bounds = [left: number, top: number, right: number, bottom: number];
/** The box around all parts with their strokes, in whole pixels. */
function boundsOf(parts: Part[]): Bounds {
  const boxes = parts.map((part): Bounds => {
    if ('parts' in part) return boundsOf(part.parts);
    const [left, top, width, height] = areaOf(part.outline);
    const [a, b, c, d, e, f] = part.at ?? ORIGIN;
    // A pointed corner reaches further out than half the stroke's width.
    const edge = part.stroke ? 2 * part.width! : 0;
    // All four corners pass through the matrix, since after a rotation any of them can be the
    // outermost. The edge is added before, so that it is scaled with the stroke.
    const corners = [left - edge, left + width + edge].flatMap((x) =>
      [top - edge, top + height + edge].map((y) => [a * x + c * y + e, b * x + d * y + f] as const),
    );
    const [xs, ys] = [corners.map(([x]) => x), corners.map(([, y]) => y)];
    return [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)];
  });
  const side = (at: 0 | 1 | 2 | 3) => boxes.map((box) => box[at]);
  // Rounds outwards, down here and up for the end, so that no partly covered pixel is cut off.
  const start = [Math.min(...side(0)), Math.min(...side(1))].map(Math.floor);
  const end = [Math.max(...side(2)), Math.max(...side(3))].map(Math.ceil);
  return [...start, ...end] as Bounds;
}

/**
 * Round gradients become oval on a box that isn't square. The tolerance ignores tiny differences
 * between the radii.
 */
const isOval = (ink: Ink) => typeof ink !== 'string' && ink[1] === 1 && Math.abs(ink[0][2] - ink[0][3]) > 0.01;

/**
 * Makes parts transparent. A single fill or stroke gets transparent colours; anything else is drawn first, and then
 * made transparent as a whole.
 */
function fade(parts: Part[], alpha: number): Part[] {
  if (alpha === 1) return parts;
  const [part] = parts;
  // A stroke covers part of its own fill. Fading both colours would let the fill show through, so
  // such a shape becomes a group, as do several parts.
  if (parts.length > 1 || !part || 'parts' in part || (part.fill && part.stroke))
    return [{ parts, alpha, area: boundsOf(parts) }];
  const fadeInk = (ink?: Ink): Ink | undefined => {
    if (typeof ink === 'string') return fadeColor(ink, alpha);
    if (!ink) return undefined;
    const [places, isRadial, ...stops] = ink;
    return [places, isRadial, ...stops.map(([offset, color]): [number, string] => [offset, fadeColor(color, alpha)])];
  };
  return [{ ...part, fill: fadeInk(part.fill), stroke: fadeInk(part.stroke) }];
}
/**
 * Multiplies with the opacity that the colour has already: `#ff000080` at 0.5 goes from 128 to 64
 * and ends in `40`. Without such digits it counts as `ff`.
 */
const fadeColor = (color: string, alpha: number) =>
  colorOf(color.slice(0, 7), (alpha * Number.parseInt(color.slice(7) || 'ff', 16)) / 255);

/** Converts an SVG to its size and the parts that the game's painter draws. */
export function convertPicture(text: string) {
  const { width, height, parts } = new Converter(text);
  return { width, height, parts };
}
