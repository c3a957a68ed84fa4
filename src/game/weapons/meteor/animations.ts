import { animation, clip, fade, flyOut, group, keys, single, swarm } from '~/common/widget/motion';
import { cubicOut, sineIn } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

const FOLDER = 'eff_planes/plane_0113';
/** The scales of the rock and its tail. In the tail's picture, the rock's place is below the middle. */
const ROCK = 0.62;
const TAIL = 0.8;
const light = { additive: true };

const burst = {
  fire: keys([0, { scale: 0.4 }], [0.1, { scale: 1 }], [0.6, { scale: 1.2, opacity: 0 }]),
  chunks: [flyOut(240, 0.6), fade(0.35, 0.6)],
};

/** The stones of a meteor shower. */
export const meteor: Record<string, AnimationSpec> = {
  [`${FOLDER}/stone`]: animation(
    {
      stone: group({}, single(`${FOLDER}/tail`, 0, 330 * TAIL, { scale: TAIL }), single(FOLDER, 0, 0, { scale: ROCK })),
      ring: single('effs/eff_1_13_ani/eff_1_13_a/ring', 0, 0, {}, light),
      fire: single('effs/explosion'),
      chunks: swarm(6, `${FOLDER}/chunk`, { scale: 0.7 }),
      flash: single('fishing/light/flare', 0, 0, {}, light),
    },
    {
      bomb: clip(0.45, { stone: keys([0, { x: 120, y: 700, angle: -10 }], [0.45, { x: 0, y: 0 }, sineIn]) }),
      eff_yunshi_bomb: clip(0.6, {
        ...burst,
        ring: [keys([0, { scale: 0.1 }], [0.4, { scale: 0.7 }, cubicOut]), fade(0.1, 0.4)],
        flash: [keys([0, { scale: 0.6 }], [0.12, { scale: 1.7, angle: 20 }, cubicOut]), fade(0.1, 0.3)],
      }),
      // Other players' stones are less bright
      far_bomb: clip(0.6, burst),
    },
  ),
};
