/*
 * Registers the picture of the growth fund's popup under the name 'hall/fund'. In `open` the tree
 * grows and the pig then drops beside it; in `stay` a coin flies from the tree into the pig again
 * and again. The layer plays the first once and repeats the second, so both clip names are part of
 * its contract.
 */
import { animation, clip, keys, single, sway } from '~/common/widget/motion';
import { backOut, sineIn, sineOut } from '~/engine/actions';
import { defineAnimations } from '~/engine/widgets/skeleton';

/**
 * Also the time of the pig's last key, so the landing ends exactly with the clip.
 */
const OPEN = 1.2;
/**
 * Must outlast the pig's last key at 1 + 0.25 seconds; the rest is a pause before the next coin.
 */
const ROUND = 2;
/** Seconds until the coin leaves the tree, is highest, and reaches the slot. */
const [JUMPS, TOP, LANDS] = [0.3, 0.65, 1];

defineAnimations({
  'hall/fund': animation(
    {
      // Anchored at the bottom, so that both grow upwards.
      tree: single('hall/fund/tree', 351, -116, { scale: 1.12, anchorY: 0 }),
      pig: single('hall/fund/pig', 212, -118, { scale: 0.84, anchorY: 0 }),
      coin: single('fishing/game/coin', 200, 34, { scale: 0.55 }),
    },
    {
      open: clip(OPEN, {
        tree: keys([0, { scale: 0 }], [0.6, { scale: 1 }, backOut]),
        pig: keys(
          [0.6, { y: 320, opacity: 0 }],
          [0.65, { y: 300, opacity: 1 }],
          [0.95, { y: 0 }, sineIn],
          [1.05, { scaleY: 0.9 }],
          [OPEN, { scaleY: 1 }],
        ),
      }),
      stay: clip(ROUND, {
        tree: sway(ROUND, { angle: 1 }),
        coin: keys(
          [0, { x: 92, y: 14, opacity: 0 }],
          [JUMPS, { opacity: 1 }],
          [TOP, { x: 46, y: 100 }, sineOut],
          [LANDS, { x: 0, y: 0 }, sineIn],
          [LANDS + 0.05, { y: -8, scaleY: 0, opacity: 0 }],
        ),
        pig: keys([LANDS, {}], [LANDS + 0.1, { scaleY: 0.95 }], [LANDS + 0.25, { scaleY: 1 }]),
      }),
    },
  ),
});
