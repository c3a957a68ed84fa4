/*
 * Describes, as data, the clips of a picture with two monkeys, a barrel and a lid. monkey() makes
 * the idle, win and lose clips for one side, and the table at the end joins both sets under one
 * picture. In the win and lose clips the lid flies off, and a further piece named after the result
 * comes up and sinks again.
 */
import { animation, clip, keys, shake, single, still, sway } from '~/common/widget/motion';
import { cubicOut, sineIn, sineOut } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

const lidOff = keys([0, {}], [0.5, { x: 190, y: 260, angle: -200 }, cubicOut], [0.8, { y: 200, opacity: 0 }, sineIn]);
/**
 * Two hops of 40, each 0.3 seconds long. They start while the win piece is still rising.
 */
const hopping = keys(
  [0.3, {}],
  [0.45, { y: 40 }, sineOut],
  [0.6, { y: 0 }, sineIn],
  [0.75, { y: 40 }, sineOut],
  [0.9, { y: 0 }, sineIn],
);
/** Both monkeys move in the same way, but their clips have different names. */
const monkey = (side: 'left' | 'right') => {
  // Pieces use the full side name, clips its first letter: 'left' gives idle_l, win_l and lose_l.
  // The different endings keep the two sets from overwriting each other when they are joined.
  const end = side === 'left' ? 'l' : 'r';
  // The picture shrinks inside the barrel, so that it doesn't stick out at the bottom.
  const jump = keys(
    [0.1, { y: -150, scaleY: 0.4 }],
    [0.3, { y: 10, scaleY: 1 }, cubicOut],
    [1, {}],
    [1.2, { y: -150, scaleY: 0.4 }, sineIn],
  );
  return {
    [`idle_${end}`]: clip(1.6, { [side]: sway(1.6, { y: 6 }), barrel: still, lid: still }),
    [`win_${end}`]: clip(1.4, {
      [side]: hopping,
      win: keys([0.1, { y: -190 }], [0.5, { y: -100 }, cubicOut], [1.2, {}], [1.4, { y: -190 }, sineIn]),
      barrel: still,
      lid: lidOff,
    }),
    [`lose_${end}`]: clip(1.2, {
      [side]: shake(0.2, 0.6, 6, { x: 8 }),
      lose: [jump, shake(0.3, 0.6, 4, { angle: 8 })],
      barrel: still,
      lid: lidOff,
    }),
  };
};

/** The guessing monkeys. */
export const monkeys: Record<string, AnimationSpec> = {
  'fishing/monkey': animation(
    {
      left: single('fishing/monkey/left'),
      right: single('fishing/monkey/right'),
      win: single('fishing/monkey/win'),
      lose: single('fishing/monkey/lose'),
      barrel: single('fishing/monkey/barrel', 0, -192),
      lid: single('fishing/monkey/lid', 0, -119),
    },
    { ...monkey('left'), ...monkey('right') },
  ),
};
