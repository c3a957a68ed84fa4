/*
 * Describes the phoenix as four layers with one looping clip, in which all movements share the
 * period of 0.8 seconds.
 */
import { animation, beat, clip, type Move, single, sway, twins } from '~/common/widget/motion';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

const FOLDER = 'fishing/phoenix';

/** Lets the wings beat around their joints. */
const beating: Move = (pose, time) => {
  // Squaring the sine gives one beat per clip: 0 at the start, 1 at 0.4 seconds, when the wings
  // are at 70% of their width, and 0 again at 0.8.
  const up = Math.sin((Math.PI * time) / 0.8) ** 2;
  pose.scaleX *= 1 - 0.3 * up;
  pose.angle -= 6 * up;
};

export const phoenix: Record<string, AnimationSpec> = {
  [FOLDER]: animation(
    {
      glow: single(`${FOLDER}/glow`),
      tail: single(`${FOLDER}/tail`, 0, -50, { anchorY: 0.965 }),
      wing: twins(`${FOLDER}/wing`, 35, -10, { anchorX: 0.076, anchorY: 0.425 }),
      body: single(`${FOLDER}/body`, 0, 50),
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
};
