// The pictures at the top of a popup: a banner with its hero and headline, or a sky behind an offer.

import { money, TEXT } from '../look';
import { column } from './lines';
import { label, node, type Part, type Place, sprite, toPart } from './parts';
import { inside, WIDE } from './surfaces';

const BANNER = { width: inside(WIDE), height: 250 };
/** The width left of the hero, for texts. */
const ROOM = 480;

/**
 * A banner as wide as the inside of a wide popup: "hall/banner/…" with "hall/hero/…" at its right, rising above it. Its
 * texts stand at the left, one below the other: a line, a `headline`, a `capsule` with the time left.
 */
export function banner(
  scene: 'blue' | 'gold' | 'green' | 'night' | 'red' | 'violet',
  hero: string | Part,
  ...texts: (Part | string)[]
) {
  const lines = texts.map((text) => toPart(text, line));
  // Up to two texts stand close together in the middle, more fill the height.
  const stand = lines.length > 2 ? ({ height: BANNER.height - 44, pack: 'spread' } as const) : { gap: 16 };
  return node(
    BANNER,
    sprite(`hall/banner/${scene}`),
    toPart(hero, (name) => sprite(`hall/hero/${name}`, { x: 248, y: 35, name: 'hero' })),
    column({ ...stand, width: ROOM, align: 'start', x: 40 + (ROOM - BANNER.width) / 2 }, ...lines),
  );
}
const line = (text: string | number) => label(text, { ...TEXT.line, fit: ROOM });

/** The large gold text of a banner. It shrinks to fit beside the hero. */
export const headline = (text: string | number, size = 84, place?: Place) =>
  label(text, { ...money(size), lineHeight: 1.1 * size, fit: ROOM }, place);

const SKY = { width: 824, height: 330 };
/** A sky as wide as the inside of a dialog, behind an offer. */
export const sky = (set: 'blue' | 'violet' | 'red', place?: Place, ...children: Part[]) =>
  node({ ...SKY, ...place }, sprite(`hall/pay/pack-${set}`, SKY, { stretch: true }), ...children);

/** The main content of a pack: its picture on a sky, with texts beside it. */
export const worth = (set: 'blue' | 'violet' | 'red', image: Part, ...texts: Part[]) =>
  sky(set, { name: 'worth' }, node({ x: -180 }, image), column({ gap: 4, width: 400, x: 190 }, ...texts));
