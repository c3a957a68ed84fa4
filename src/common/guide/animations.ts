/*
 * Importing this module registers the gift's parts and its 1.6-second clip under PATH. The layer's
 * prefab imports it for that effect alone, then makes a Skeleton with the same path and plays the
 * clip by name, so both strings must match there.
 */
import { defineAnimations } from '~/engine/widgets/skeleton';
import { animation, clip, keys, single, still } from '../widget/motion';

const PATH = 'effs/eff_new_gift/eff_new_gift';

/** A gift box whose treasure pushes up the lid. */
defineAnimations({
  [PATH]: animation(
    {
      glow: single('hall/light/glow'),
      treasure: single(`${PATH}/treasure`, 0, -44),
      box: single(`${PATH}/box`, 0, -50),
      lid: single(`${PATH}/lid`, 0, 64),
    },
    {
      eff_new_gift_ani: clip(1.6, {
        glow: still,
        treasure: keys([0.3, {}], [0.6, { y: 74 }], [1.1, {}], [1.4, { y: 0 }]),
        box: keys([0, {}], [0.15, { scaleX: 1.06, scaleY: 0.94 }], [0.3, { scaleX: 1, scaleY: 1 }]),
        lid: keys([0.2, {}], [0.5, { y: 70, angle: 8 }], [1.1, {}], [1.4, { y: 0, angle: 0 }]),
      }),
    },
    [280, 320],
  ),
});
