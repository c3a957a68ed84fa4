import type { TextStyle } from '~/engine/text';
import type { DrawStep, Paint } from '~/engine/widgets/drawing';

/**
 * The enamels: sets of colours for buttons, frames and cards. Light, middle and deep colour of the body, outline, lip
 * below.
 */
export const SETS = {
  gold: ['#FFF0A0', '#FFC62A', '#F58412', '#A14C06', '#C8640A'],
  green: ['#C8FF78', '#45CE45', '#109A48', '#065033', '#0A7A3C'],
  blue: ['#9CEBFF', '#2E8FFF', '#1A55D8', '#0F2C8C', '#1440A8'],
  red: ['#FF9A86', '#F2303A', '#B80F32', '#74082A', '#8E0A2C'],
  grey: ['#E4E8F4', '#B4BCD4', '#8790B0', '#4C5578', '#69729A'],
  pink: ['#FFA8E4', '#F050B4', '#B4208C', '#5A0F5E', '#7A1472'],
  violet: ['#CDBBFF', '#8E70F6', '#5C40D4', '#2A1684', '#35209C'],
  lilac: ['#D6CCFF', '#AC9CF4', '#8A78E0', '#2A1684', '#4A34B0'],
  bronze: ['#FFD9A8', '#E08A42', '#A8501C', '#5A2408', '#7A3410'],
  panel: ['#8296FF', '#4552DC', '#2E2CA4', '#1A1668', '#120E4A'],
} as const;
export type Enamel = keyof typeof SETS;

const NIGHT = '#0B1040';
const hex = (color: string) => Number.parseInt(color.slice(1), 16);
/** The colour of an enamel's outline, and of the outline of texts on it. */
export const lineOf = (set: Enamel) => hex(SETS[set][3]);
/** Colours from the top to the bottom. */
export const gradient = (...stops: [number, string][]): Paint => ({ stops });
/** The colours of an enamel's body. */
export const enamel = (set: Enamel) => gradient([0, SETS[set][0]], [0.45, SETS[set][1]], [1, SETS[set][2]]);
/** Light that fades from the middle of a shape to its edge. */
export const glow = (color: string, alpha = 'bf'): Paint => ({
  radial: true,
  stops: [
    [0, color + alpha],
    [1, `${color}00`],
  ],
});

/** A rectangle with round corners, from the drawing's top left corner. */
export const box = (w: number, h: number, r: number, looks: Pick<DrawStep, 'fill' | 'stroke'>): DrawStep => ({
  kind: 'roundRect',
  x: 0,
  y: 0,
  w,
  h,
  r,
  ...looks,
});

export interface PlateOptions {
  /** Corner radius. */
  r?: number;
  /** Height of the dark lip below. */
  drop?: number;
  line?: number;
  /** Strength of the light inner edge. */
  rim?: number;
  gloss?: boolean;
  /** Replaces the enamel's colours. */
  fill?: Paint;
}

/** Lip, body, rim and gloss: buttons, tabs, rows, cards, panels and ribbons are all drawn with this. */
export function plate(w: number, h: number, set: Enamel, options: PlateOptions = {}): DrawStep[] {
  const { drop = 8, line = 5, rim = 0.5, gloss = true, fill = enamel(set) } = options;
  const [, , , edge, lip] = SETS[set];
  const r = Math.min(options.r ?? 0.3 * h, h / 2);
  const body = { kind: 'roundRect', x: 0, y: 0, w, h, r } as const;
  const inner = { ...body, x: line, y: line, w: w - 2 * line, h: h - 2 * line, r: r - line };
  const shine = { ...body, x: 12, y: 10, w: w - 24, h: Math.round(h * 0.36), r: Math.max(0, r - 10) };
  return [
    ...(drop ? [{ ...body, y: drop, fill: lip, stroke: { width: line, color: edge } }] : []),
    { ...body, fill, stroke: { width: line, color: edge } },
    { ...inner, stroke: { width: 3, color: '#ffffff', alpha: rim } },
    ...(gloss ? [{ ...shine, fill: gradient([0, '#ffffff99'], [1, '#ffffff1a']) }] : []),
  ];
}

/** The body of a popup. */
export const panelSteps = (w: number, h: number) =>
  plate(w, h, 'panel', { r: 44, drop: 12, line: 6, rim: 0.6, gloss: false });

/** The dark hollow that holds lists and cells. */
export const wellSteps = (w: number, h: number): DrawStep[] => [
  box(w, h, 28, { fill: '#17165E9e', stroke: { width: 2, color: '#8C9CFF', alpha: 0.5 } }),
];

/** The dark capsule of currencies, inputs, broadcasts and progress. */
export const pillSteps = (w: number, h: number, r = h / 2): DrawStep[] => [
  box(w, h, r, { fill: `${NIGHT}cc`, stroke: { width: 3, color: '#8C9CFF', alpha: 0.7 } }),
];

/** The filled part of a progress bar, round at both ends. */
export const barSteps = (length: number, h: number, set: Enamel): DrawStep[] => [
  box(Math.max(h, Math.round(length)), h, h / 2, { fill: enamel(set) }),
];

/** Text styles. `onEnamel` makes those for texts on an enamel. */
export const TEXT = {
  title: { size: 56, bold: true, color: 0xffffff, outline: { width: 10, color: 0x5a0f5e }, shadow: 3, apart: true },
  body: { size: 36, bold: true, color: 0xffffff, lineHeight: 52 },
  /** On banners and scenes. */
  line: { size: 36, bold: true, color: 0xffffff, outline: { width: 7, color: 0x1a1250 } },
  heading: { size: 36, bold: true, color: 0xffd23e, outline: { width: 7, color: 0x1a1250 } },
  rule: { size: 31, color: 0xffffff, lineHeight: 52 },
  /** On the cream sheet of a letter. */
  letterTitle: { size: 42, bold: true, color: 0x8e2606 },
  letter: { size: 36, color: 0x5a2a10, lineHeight: 62 },
  /** The price before a reduction. */
  oldPrice: {
    size: 34,
    bold: true,
    color: 0xffffff,
    outline: { width: 6, color: 0x1a1250 },
    strike: 0xff6a5a,
  },
  /** In tables. */
  cell: { size: 32, bold: true, color: 0xffffff },
  caption: { size: 28, color: 0xc8d4ff },
  icon: { size: 28, bold: true, color: 0xffffff, outline: { width: 6, color: 0x1a1250 } },
  reward: { size: 34, bold: true, color: 0xfff3b0, outline: { width: 6, color: 0x1a1250 } },
  hint: { size: 36, color: 0x8c9cff },
} satisfies Record<string, TextStyle>;

/** The titles of rows (38 pixels) have a thinner outline than the labels of buttons (34, 40 and more). */
function outlineWidth(size: number) {
  if (size < 34) return 6;
  return size >= 38 && size < 40 ? 7 : 8;
}

/** A text on an enamel, outlined in the enamel's colour. */
export const onEnamel = (size: number, set: Enamel, color = 0xffffff): TextStyle => ({
  size,
  bold: true,
  color,
  outline: { width: outlineWidth(size), color: lineOf(set) },
});

/** Marks a part of a rich text in gold. */
export const golden = (text: string | number) => `<color=#ffd23e>${text}</color>`;

/** Numbers of money and wins. */
export const money = (size = 32): TextStyle => ({
  size,
  bold: true,
  gradient: [
    [0, 0xfff9c8],
    [0.5, 0xffd23e],
    [1, 0xff9a1e],
  ],
  outline: { width: size >= 70 ? 10 : size >= 40 ? 8 : 6, color: 0x7a3203 },
  ...(size >= 40 && { shadow: 3 }),
});

/** The capsule of a tip. */
export const tipSteps = (w: number, h: number): DrawStep[] => [
  box(w, h, Math.min(44, h / 2), { fill: `${NIGHT}e0`, stroke: { width: 3, color: '#FFC62A' } }),
];
