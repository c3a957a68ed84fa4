/*
 * Describes the wingmen's clips and the flash where a shot bounces. Both skeletons of the pair use
 * the same set, one playing the clips that end in `_l`, the other those in `_r`. The ends of
 * `in_l` and `out_l` also steer the game: the first starts the firing, the second closes it.
 */
import { animation, clip, fade, keys, single, sway } from '~/common/widget/motion';
import { cubicOut, sineIn } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/** Pixels from the middle of the two planes to each of them. */
const ASIDE = 198;
/**
 * One ring picture serves both the arrival and the bounce, in different colours and proportions.
 */
const RING = 'effs/eff_1_13_ani/eff_1_13_a/ring';
const light = { additive: true };

/** Each plane comes out of the middle with a streak of light, and later flies away upwards. */
const arriving = (x: number) =>
  keys([0, { x, scale: 0.2 }], [0.35, { x: 0, scale: 1.1 }, cubicOut], [0.6, { scale: 1 }]);
/**
 * x is measured from the plane's resting place. The left one rests at -198, so a start of +198
 * puts it in the middle. The light makes the same trip, stretched wide, and fades as the plane
 * settles.
 */
const streak = (x: number) => [
  keys([0, { x, scaleX: 0.4, scaleY: 0.2 }], [0.35, { x: 0, scaleX: 1.5, scaleY: 0.5 }, cubicOut]),
  fade(0.3, 0.6),
];
/**
 * The empty first key is the resting pose, so the plane leaves from where it hovers.
 */
const leaving = keys([0, {}], [0.5, { y: 300, opacity: 0 }, sineIn]);
const hovering = sway(1, { y: 4 });
const flare = (x: number) => single('fishing/light/flare', x, 0, { color: 0xff9af0 }, light);

/**
 * The names of the clips are fixed by Wingman, which joins "in", "idle" or "out" with the side.
 * The ring belongs to `in_l` alone, as one is enough for the pair.
 */
export const wingman: Record<string, AnimationSpec> = {
  'fishing/wingman': animation(
    {
      ring: single(RING, 0, -90, { color: 0xff7af0 }, light),
      flareLeft: flare(-ASIDE),
      flareRight: flare(ASIDE),
      left: single('fishing/wingman/plane', -ASIDE),
      right: single('fishing/wingman/plane', ASIDE),
    },
    {
      in_l: clip(0.6, {
        ring: [keys([0, { scale: 0.15 }], [0.6, { scale: 1.1 }, cubicOut]), fade(0.2, 0.6)],
        left: arriving(ASIDE),
        flareLeft: streak(ASIDE),
      }),
      in_r: clip(0.6, { right: arriving(-ASIDE), flareRight: streak(-ASIDE) }),
      idle_l: clip(1, { left: hovering }),
      idle_r: clip(1, { right: hovering }),
      out_l: clip(0.5, { left: leaving }),
      out_r: clip(0.5, { right: leaving }),
    },
  ),
  // Where a shot bounces off an edge
  'fishing/wingman/bounce': animation(
    {
      ring: single(RING, 0, 0, { color: 0x9ae4ff }, light),
      flash: single('fishing/light/flare', 0, 0, { color: 0xffb4f4 }, light),
    },
    {
      explode: clip(0.35, {
        ring: [
          keys([0, { scaleX: 0.1, scaleY: 0.03 }], [0.35, { scaleX: 0.5, scaleY: 0.14 }, cubicOut]),
          fade(0.1, 0.35),
        ],
        flash: [keys([0, { scaleX: 0.4, scaleY: 0.3 }], [0.1, { scaleX: 0.9, scaleY: 0.5 }]), fade(0.05, 0.3)],
      }),
    },
  ),
};
