/*
 * Defines the win animations as a table from skeleton path to its parts and named clips. A clip's
 * tracks are keyed by part, so `shaft` in a clip moves the part `shaft`. The `number` parts start
 * empty; `RewardToast` and `WinPrompt` fill them, and they find parts and clips by these strings,
 * so a rename here must be made there too. Both act when a clip completes, by pooling the toast or
 * destroying the board, so a clip's length also sets how long the win stays.
 */
import { money } from '~/common/widget/look';
import {
  animation,
  appear,
  beat,
  clip,
  each,
  fade,
  flyOut,
  fountain,
  frame,
  keys,
  out,
  pop,
  rays,
  single,
  still,
  swarm,
  twins,
  words,
} from '~/common/widget/motion';
import { cubicOut, sineOut } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/**
 * Shared by the coin fountain and the big win, which adds ingots.
 */
const COINS = ['fishing/game/coin', 'effs/eff_coins_common/coins_common/tilt'];

/** Thrown out of the middle into an arc above it, where they hover. */
const arc = each((one, time, turn, luck) => {
  // Stays 0 until 0.2 s and reaches 1 at 0.9 s, slowing down towards the end.
  const passed = cubicOut(clamp((time - 0.2) / 0.7, 0, 1));
  // With `turn` from 0 to 1 this spans about 7° to 182°, the upper half circle.
  const angle = Math.PI * (0.04 + 0.97 * turn);
  // Takes a second spread from the same `luck`: 0.5 gives 2.5 % 1 = 0.5, so the coin ends 375 from
  // the middle.
  const way = passed * (300 + 150 * ((luck * 5) % 1));
  // `luck` shifts the phase, so that the coins don't bob in step.
  one.setPosition(way * Math.cos(angle), way * Math.sin(angle) + 12 * Math.sin(2 * time + 7 * luck));
  // The extra 500° unwinds during the flight, leaving a tilt within 45° either way.
  one.angle = (luck - 0.5) * 90 + (1 - passed) * 500;
  one.opacity = passed > 0 ? 255 : 0;
});
/**
 * One flash of 0.7 s, turning as it grows and shrinks: `glint(0.9)` peaks at 1.15 s and is gone at
 * 1.6 s.
 */
const glint = (at: number) =>
  keys(
    [at, { scale: 0, angle: 0 }],
    [at + 0.25, { scale: 0.6, angle: 45 }, cubicOut],
    [at + 0.7, { scale: 0, angle: 90 }],
  );

/** The golden seat of a big win; `plane` shows what was won with, `number` how much. */
const settled = (length: number) =>
  clip(length, {
    all: out(length - 0.2),
    shaft: appear(0, 0.3),
    rays: pop(0.1),
    coins: arc,
    glint: glint(0.9),
    spark: glint(1.2),
    wing: keys([0.1, { scaleX: 0 }], [0.4, { scaleX: 1 }, cubicOut]),
    socket: pop(),
    plane: pop(0.1),
    board: keys([0.1, { y: -142, opacity: 0 }], [0.4, { y: 0, opacity: 1 }, cubicOut]),
    number: pop(0.35),
  });

/** What a seat has won. */
export const wins: Record<string, AnimationSpec> = {
  'fishing/reward/toast': animation(
    { toast: single('fishing/reward/toast'), number: words('', money(94)) },
    { eff_1_2_num: clip(1.4, { all: [pop(), out(1.2)], toast: still, number: beat(1.15, 0.3, 0.35, 1) }) },
  ),
  'fishing/reward/small': animation(
    { toast: single('fishing/reward/small'), number: words('', money(55)) },
    {
      idle: clip(1, {
        all: [keys([0, { scale: 0.4 }], [0.15, { scale: 1 }, cubicOut], [1, { y: 40 }, sineOut]), fade(0.8, 1)],
        toast: still,
        number: still,
      }),
    },
  ),
  'effs/jiesuan': animation(
    {
      shaft: single('fishing/light/column', 0, 330, { scale: 1.5, opacity: 110 }, { additive: true }),
      rays: rays(700),
      coins: swarm(18, [...COINS, 'effs/eff_coins_common/coins_common/ingot']),
      wing: twins('effs/jiesuan/wing', 212, -12),
      socket: single('effs/jiesuan/socket'),
      plane: frame(400, 0, 25),
      board: single('effs/jiesuan/board', 0, -258, { scale: 1.1 }),
      number: words('', { ...money(112), fit: 570 }, 0, -250),
      glint: single('fishing/light/flare', -344, -190, {}, { additive: true }),
      spark: single('fishing/light/flare', 318, -314, {}, { additive: true }),
    },
    { jiesuan: settled(3), idle: settled(2.6) },
  ),
  'fishing/reward/coins': animation({ coins: swarm(20, COINS) }, { idle: clip(1.6, { coins: fountain() }) }),
  'fishing/reward/envelopes': animation(
    { envelopes: swarm(12, 'hall/goods/1003') },
    { skill_count_hb: clip(1.6, { envelopes: [flyOut(500, 1.3), fade(1.2, 1.6)] }) },
  ),
};
