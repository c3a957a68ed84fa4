/*
 * Describes three gift shows as data: for each path, the parts to draw and one clip that moves
 * them. giveGoodsArmatureLayer finds them by the same paths and clip names, so a name must change
 * in both places. The ids serve as keys there and as picture names here.
 */
import {
  animation,
  appear,
  beat,
  clip,
  each,
  fade,
  keys,
  pop,
  rays,
  single,
  swarm,
  sway,
} from '~/common/widget/motion';
import { cubicOut, sineIn, sineInOut } from '~/engine/actions';
import { view } from '~/engine/view';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

// The three gifts with their own animation
export const ROSE = 10_000_000;
/**
 * Also part of a picture's path: it is written out as `hall/goods/100000000`.
 */
export const CAR = 100_000_000;
export const ROCKET = 1_000_000_000;

/**
 * giveGoodsArmatureLayer destroys its node after the same time, so a longer clip would be cut off.
 */
const SECONDS = 5;
const light = [appear(0, 0.3), fade(4.6, SECONDS)];

/** Petals that sink across the screen, turning. */
const sinking = each((one, time, turn, luck) => {
  // Each petal needs four seconds for the way down and then starts again at the top. `turn`
  // spreads them: at 3 seconds with a turn of 0.5, 1.25 wraps to 0.25. The extra 80 in height lets
  // them wrap outside the screen.
  const passed = (time / 4 + turn) % 1;
  const y = (view.height + 80) * (0.5 - passed);
  one.setPosition(1000 * (luck - 0.5) + 40 * Math.sin(3 * time + 9 * luck), y);
  one.angle = 120 * time * (luck - 0.5);
  one.opacity = 255 * Math.min(1, time, SECONDS - time);
});

/** The animations when somebody gives away a rose, a car or a rocket. */
export const gifts: Record<string, AnimationSpec> = {
  'fishing/effect/ani_gift_hua': animation(
    {
      rays: rays(700),
      petals: swarm(16, `hall/goods/${ROSE}`, { scale: 0.5 }),
      rose: single(`hall/goods/${ROSE}`, 0, 0, { scale: 4 }),
    },
    {
      hua3_Copy1: clip(SECONDS, {
        rays: light,
        petals: sinking,
        rose: [pop(), sway(2, { angle: 6 }), fade(4.6, SECONDS)],
      }),
    },
  ),
  'fishing/effect/ani_gift_car': animation(
    {
      rays: rays(700),
      trail: single('fishing/light/tail', -420, -40, { angle: -90, scale: 1.4 }, { additive: true }),
      car: single(`hall/goods/${CAR}`, 0, 0, { scale: 4 }),
    },
    {
      ani_car_3: clip(SECONDS, {
        rays: light,
        trail: keys(
          [0, { x: -1200 }],
          [0.6, { x: 0 }, cubicOut],
          [0.9, { opacity: 0 }],
          [4.2, {}],
          [4.3, { opacity: 1 }],
          [SECONDS, { x: 1700 }, sineIn],
        ),
        car: [
          keys([0, { x: -1200 }], [0.6, { x: 0 }, cubicOut], [4.2, {}], [SECONDS, { x: 1300 }, sineIn]),
          beat(1.04, 0.4),
        ],
      }),
    },
  ),
  'fishing/effect/ani_gift_huojian': animation(
    {
      rays: rays(700),
      trail: single('fishing/light/tail', 0, -420, { scale: 1.6 }, { additive: true }),
      rocket: single(`hall/goods/${ROCKET}`, 0, 0, { scale: 4 }),
    },
    {
      Animation1: clip(SECONDS, {
        rays: light,
        trail: keys(
          [0, { y: -1500 }],
          [0.8, { y: 0 }, cubicOut],
          [4, { y: 60 }, sineInOut],
          [SECONDS, { y: 2000 }, sineIn],
        ),
        rocket: [
          keys([0, { y: -1500 }], [0.8, { y: 0 }, cubicOut], [4, { y: 60 }, sineInOut], [SECONDS, { y: 2000 }, sineIn]),
          sway(0.2, { x: 4 }),
        ],
      }),
    },
  ),
};
