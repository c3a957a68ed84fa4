/*
 * Describes the skeletons of three weapons as data: each entry names its pictures and then the
 * clips that move them. Code elsewhere plays a clip by its name, so a renamed clip must be renamed
 * there too. Each wingman has clips of its own for coming, hovering and leaving, so one can move
 * without the other.
 */
import {
  animation,
  beat,
  clip,
  fade,
  flyOut,
  keys,
  type Move,
  picture,
  swarm,
  sway,
  twins,
} from '~/common/widget/motion';
import { cubicOut, sineIn } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/**
 * The squared sine goes from 0 to 1 and back in 0.8 seconds, the length of the `idle` clip, so the
 * loop has no jump. At 0.4 seconds the wing is narrowed to 0.7 of its width and turned by −6
 * degrees.
 */
const beating: Move = (pose, time) => {
  const up = Math.sin((Math.PI * time) / 0.8) ** 2;
  pose.scaleX *= 1 - 0.3 * up;
  pose.angle -= 6 * up;
};

/** From the middle out, or off and away. */
const arriving = (x: number) => keys([0, { x, scale: 0.2 }], [0.6, { x: 0, scale: 1 }, cubicOut]);
/**
 * The empty first key starts from the plane's usual pose.
 */
const leaving = keys([0, {}], [0.5, { y: 300, opacity: 0 }, sineIn]);
const hovering = sway(1, { y: 4 });

/** Meteors, the phoenix and the wingmen. */
export const weapons: Record<string, AnimationSpec> = {
  'eff_planes/plane_0113/stone': animation(
    {
      stone: picture('eff_planes/plane_0113', 0, 0, { scale: 0.45 }),
      fire: picture('effs/explosion'),
      chunks: swarm(6, 'eff_planes/plane_0113/chunk'),
    },
    {
      bomb: clip(0.45, { stone: keys([0, { x: 120, y: 700, angle: -10 }], [0.45, { x: 0, y: 0 }, sineIn]) }),
      eff_yunshi_bomb: clip(0.6, {
        fire: keys([0, { scale: 0.3 }], [0.12, { scale: 1 }], [0.6, { scale: 1.2, opacity: 0 }]),
        chunks: [flyOut(140, 0.6), fade(0.4, 0.6)],
      }),
    },
  ),

  // The wings beat round their joints
  'fishing/phoenix': animation(
    {
      glow: picture('fishing/phoenix/glow'),
      tail: picture('fishing/phoenix/tail', 0, -50, { anchorY: 0.965 }),
      wing: twins('fishing/phoenix/wing', 35, -10, { anchorX: 0.076, anchorY: 0.425 }),
      body: picture('fishing/phoenix/body', 0, 50),
    },
    {
      idle: clip(0.8, {
        glow: beat(1.06, 0.8),
        tail: sway(0.8, { angle: 4 }),
        wing: beating,
        body: sway(0.8, { y: 3 }),
      }),
    },
    [480, 560],
  ),

  'fishing/wingman': animation(
    { left: picture('fishing/wingman/plane', -198), right: picture('fishing/wingman/plane', 198) },
    {
      in_l: clip(0.6, { left: arriving(198) }),
      in_r: clip(0.6, { right: arriving(-198) }),
      idle_l: clip(1, { left: hovering }),
      idle_r: clip(1, { right: hovering }),
      out_l: clip(0.5, { left: leaving }),
      out_r: clip(0.5, { right: leaving }),
    },
  ),
};
