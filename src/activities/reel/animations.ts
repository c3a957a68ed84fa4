/*
 * Defines the animations of the chests, the light sweep and the popping symbols in code, as named
 * pictures and the clips that move them. Importing the module registers them under the paths that
 * the popup gives to its skeletons. The clip names are shared with `RewardBox`, `Reel` and the
 * layer, which build or spell out the same strings, so both sides have to change together.
 */
import { node, sprite } from '~/common/widget/kit';
import {
  animation,
  beat,
  clip,
  keys,
  type Move,
  out,
  pop,
  shake,
  single,
  spin,
  still,
  sway,
} from '~/common/widget/motion';
import { cubicOut } from '~/engine/actions';
import { defineAnimations } from '~/engine/widgets/skeleton';
import { MULTIPLES, WINDOWS } from './machine';

/**
 * Also the length of the opening clip, and so the time before `RewardBox` requests the reward.
 */
const ACTIVE = 1.2;
/** Seconds until the lid opens. */
const OPENS = 0.3;
const USED = { color: 0xc8c8e0 };

/** A chest in its four states: closed, ready, opening and opened. */
function chest(color: 'silver' | 'gold') {
  const path = `hall/chest/${color}`;
  // The front and the lid share one move, so that the closed chest rocks as a whole.
  const rocks = sway(ACTIVE, { angle: 5 });
  // Ends at the moment when the lid flies off and the coins rise.
  const shakes = shake(0, OPENS, 3, { angle: 5 });
  return animation(
    {
      glow: single('hall/light/glow'),
      back: single(`${path}/back`),
      coins: single('hall/shop/gold4', 0, 22, { scale: 0.62 }),
      front: single(`${path}/front`),
      lid: single(`${path}/lid`),
      usedBack: single(`${path}/back`, 0, 0, USED),
      usedFront: single(`${path}/front`, 0, 0, USED),
    },
    {
      [`${color}1_stay`]: clip(1, { front: still, lid: still }),
      [`${color}2_activate`]: clip(ACTIVE, { glow: beat(1.1, ACTIVE), front: rocks, lid: rocks }),
      [`${color}3_open`]: clip(ACTIVE, {
        glow: still,
        back: shakes,
        coins: keys([0, { y: -62, scale: 0.6 }], [OPENS, {}], [OPENS + 0.4, { y: 20, scale: 1.2 }, cubicOut]),
        front: shakes,
        lid: [shakes, keys([OPENS, {}], [OPENS + 0.5, { y: 160, angle: -60, opacity: 0 }, cubicOut])],
      }),
      [`${color}4_stay2`]: clip(1, { usedBack: still, usedFront: still }),
    },
    [256, 224],
  );
}

const SWEEP = 0.8;
/**
 * Half the way of the light. It starts and ends outside the cabinet, which reaches 480 to either
 * side.
 */
const REACH = 560;
/** A light that moves across all windows and is visible only in them. */
const crosses: Move = (_, time, { children }) => {
  // The light runs from -560 at the start through 0 after 0.4 seconds to 560 at the end.
  // Subtracting the pane's own position puts the copies in all panes at the same place, so they
  // look like one light.
  for (const pane of children) pane.children[0]!.x = REACH * ((2 * time) / SWEEP - 1) - pane.x;
};
const panes = () =>
  node(
    {},
    ...WINDOWS.map((place) =>
      Object.assign(node(place, sprite('hall/light/sweep', { opacity: 200 }, { additive: true })), { clips: true }),
    ),
  );

const popOut = [pop(), out(0.8)];
// The pop clips are numbered by position from 1, not by multiple: `Reel` plays idle1 for the first
// entry of `MULTIPLES`.
defineAnimations({
  'hall/reel/silver': chest('silver'),
  'hall/reel/gold': chest('gold'),
  'hall/reel/sweep': animation({ panes }, { saoguang: clip(SWEEP, { panes: crosses }) }),
  'hall/reel/pop': animation(
    {
      burst: single('hall/light/burst'),
      ...Object.fromEntries(
        MULTIPLES.map((multiple) => [`x${multiple}`, single(`hall/reel/${multiple}`, 0, 0, { scale: 1.2 })]),
      ),
    },
    Object.fromEntries(
      MULTIPLES.map((multiple, index) => [
        `idle${index + 1}`,
        clip(1, { burst: [...popOut, spin(12)], [`x${multiple}`]: popOut }),
      ]),
    ),
  ),
});
