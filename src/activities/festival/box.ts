/*
 * Defines the animation of the festival chest, with one clip for each number of cards from 1 to 10
 * and one for the rare card. In the numbered clips the chest shakes, its lid flies off, and the
 * cards leave one after another but turn together. The clip names card1_1 to card1_10 and card2
 * are what a player of this animation has to ask for.
 */
import { animation, appear, beat, clip, group, keys, type Move, rays, shake, single } from '~/common/widget/motion';
import { cubicOut } from '~/engine/actions';
import { defineAnimations } from '~/engine/widgets/skeleton';

/** The most cards that a box can hold. */
export const MOST = 10;
/** The card 双. */
export const RARE = 35;

const COLUMNS = 5;
const STEP = 190;
const CHEST = -230;
/**
 * The cards finish turning at 1.75 seconds; the rest of the clip lets the lid drift on and the
 * cards stay in view.
 */
const LENGTH = 3;
/** Seconds until the lid opens, the first card leaves, and the cards turn. */
const [OPENS, LEAVES, TURNS] = [0.4, 0.5, 1.6];
const FLIES = 0.45;
const TURN = 0.15;

/** How one card flies from the chest to its place among `count` cards, and turns there. */
function dealt(index: number, count: number): Move {
  // Each line is centred by its own number of cards. With 7 cards, index 5 is first in a second
  // line of 2, so x is 190 * (0 - 0.5) = -95, and index 6 gets 95.
  const line = Math.floor(index / COLUMNS);
  const inLine = Math.min(COLUMNS, count - line * COLUMNS);
  const x = STEP * ((index % COLUMNS) - (inLine - 1) / 2);
  // Positions are relative to the chest at -230, hence the subtraction: a single line gets y 470,
  // which is 240 in the box.
  const y = (count > COLUMNS ? 400 : 240) - 210 * line - CHEST;
  const at = LEAVES + 0.08 * index;
  return keys(
    [at, { scale: 0.2, opacity: 0 }],
    [at + 0.05, { opacity: 1 }],
    [at + FLIES, { x, y, scale: 1 }, cubicOut],
    [TURNS - TURN, {}],
    [TURNS, { scaleX: 0 }],
    [TURNS + TURN, { scaleX: 1 }],
  );
}

/**
 * These names link the parts of the skeleton to the moves in the clips, so both must use this
 * list.
 */
const cards = Array.from({ length: MOST }, (_, index) => `card${index}`);
const shakes = shake(0, OPENS, 4, { angle: 4 });
/**
 * Starts when the shaking ends, so the two moves of the lid follow each other.
 */
const leaves = keys(
  [OPENS, {}],
  [OPENS + 0.5, { x: 230, y: 170, angle: -20 }, cubicOut],
  [LENGTH, { x: 262, y: 150, angle: -32 }],
);
/**
 * Only the first `count` cards get a move. The 'text' mark falls at 1.6 seconds, when the cards
 * are edge-on with scaleX 0.
 */
const opening = (count: number) =>
  clip(
    LENGTH,
    {
      rays: appear(OPENS, OPENS + 0.3),
      back: shakes,
      glow: appear(OPENS, OPENS + 0.1),
      front: shakes,
      lid: [shakes, leaves],
      ...Object.fromEntries(cards.slice(0, count).map((card, index) => [card, dealt(index, count)])),
    },
    [
      [0, 'start'],
      [TURNS, 'text'],
    ],
  );

const RARE_LENGTH = 1.2;
/**
 * Shared by the burst and all parts of the chest, so that they swell as one.
 */
const swells = beat(1.15, RARE_LENGTH);

defineAnimations({
  'hall/festival/box': animation(
    {
      rays: group({ y: CHEST }, rays(1100)),
      burst: single('hall/light/burst', 0, CHEST, { scale: 2 }),
      back: single('hall/chest/red/back', 0, CHEST, { scale: 1.8 }),
      glow: single('hall/light/glow', 0, CHEST + 60, { scale: 0.9 }),
      front: single('hall/chest/red/front', 0, CHEST, { scale: 1.8 }),
      lid: single('hall/chest/red/lid', 0, CHEST, { scale: 1.8 }),
      rare: single(`hall/goods/${RARE}`, 0, CHEST, { scale: 1.8 }),
      ...Object.fromEntries(
        cards.map((card) => [
          card,
          group(
            { y: CHEST },
            single('hall/light/glow', 0, 0, { scale: 0.9, active: false }),
            single('hall/festival/card-back', 0, 0, { scale: 1.4 }),
          ),
        ]),
      ),
    },
    {
      ...Object.fromEntries(cards.map((_, index) => [`card1_${index + 1}`, opening(index + 1)])),
      card2: clip(RARE_LENGTH, {
        burst: [swells, appear(0, 0.2)],
        back: swells,
        front: swells,
        lid: swells,
        rare: keys(
          [0, { scale: 0.2, opacity: 0 }],
          [0.2, { opacity: 1 }],
          [0.6, { y: 430, scale: 1 }, cubicOut],
          [0.75, { scaleX: 0 }],
          [0.9, { scaleX: 1 }],
        ),
      }),
    },
  ),
});
