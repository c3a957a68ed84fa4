/*
 * Defines the envelope as a set of named pieces and four clips that move them. NewPlayer7day plays
 * the clips by name, loops all but "open", and writes into the pieces "title", "amount" and
 * "gain", so these names must match there.
 */
import { money, TEXT } from '~/common/widget/look';
import { animation, appear, beat, clip, fade, keys, pop, single, still, sway, words } from '~/common/widget/motion';
import { cubicOut, sineIn, sineOut } from '~/engine/actions';
import { defineAnimations } from '~/engine/widgets/skeleton';

const FOLDER = 'hall/newPlayer7day/envelope';
/** The flap turns around its upper edge. */
const HINGE = 140;
/**
 * The anchor lies at (180 + 140) / 360, about 0.89 of the height, so a change of scaleY folds the
 * flap around the hinge instead of its middle.
 */
const flap = () => single(`${FOLDER}/flap`, 0, HINGE, { anchorY: (180 + HINGE) / 360 });
/** How far the slip and the flap above it come out. */
const RISE = 54;
/**
 * A negative scaleY mirrors the flap upwards. In "open" the front flap shrinks to 0 by 0.5, then
 * "behind" grows from 0 to this value, so two pieces look like one turning flap.
 */
const FOLDED = -0.5;

const rocks = sway(1.2, { angle: 3 });
/**
 * The idle clip takes its pieces from these keys, so a piece added here also rocks there.
 */
const closed = { back: still, front: still, flap: still, seal: still, title: still };
/**
 * Slip and back flap rest where "open" leaves them, so the change to "open_idle" makes no jump.
 */
const opened = {
  back: still,
  behind: keys([0, { scaleY: FOLDED }]),
  slip: keys([0, { y: RISE }]),
  amount: still,
  front: still,
};

/** A day's red envelope. "title" and "amount" are its texts; "gain" shows the amount again as it flies out. */
defineAnimations({
  [FOLDER]: animation(
    {
      glow: single('hall/light/glow', 0, 0, { scale: 1.15 }),
      back: single(`${FOLDER}/back`),
      behind: flap(),
      slip: single(`${FOLDER}/slip`),
      amount: words('', { ...money(52), fit: 170 }, 0, 118),
      front: single(`${FOLDER}/front`),
      flap: flap(),
      seal: single(`${FOLDER}/seal`, 0, 4),
      title: words('', { ...TEXT.icon, size: 30, outline: { width: 6, color: 0x74082a }, fit: 210 }, 0, 100),
      gain: words('', money(130), 0, -70),
    },
    {
      close: clip(1, closed),
      idle: clip(1.2, {
        glow: beat(1.1, 1.2),
        ...Object.fromEntries(Object.keys(closed).map((piece) => [piece, rocks])),
      }),
      open: clip(2.4, {
        ...opened,
        glow: appear(0.3, 0.6),
        title: fade(0, 0.1),
        seal: [keys([0, {}], [0.3, { y: -40, scale: 1.5 }, cubicOut]), fade(0.1, 0.3)],
        flap: keys([0.3, {}], [0.5, { scaleY: 0 }, sineIn]),
        behind: keys([0.5, { scaleY: 0 }], [0.7, { scaleY: FOLDED }, sineOut]),
        slip: keys([0.6, {}], [0.9, { y: RISE }, cubicOut]),
        amount: appear(0.8, 0.9),
        gain: [pop(1.3), keys([1.3, { y: 0 }], [2.1, { y: 50 }]), fade(1.9, 2.1)],
      }),
      open_idle: clip(1, opened),
    },
    [300, 360],
  ),
});
