import { money } from '~/common/widget/look';
import {
  animation,
  beat,
  clip,
  fade,
  flyOut,
  fountain,
  keys,
  out,
  picture,
  pop,
  rays,
  swarm,
  twins,
  words,
} from '~/common/widget/motion';
import { cubicOut, sineOut } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/** The golden seat of a big win; `plane` shows what was won with, `number` how much. */
const settled = (length: number) => {
  const end = out(length - 0.2);
  return clip(length, {
    rays: [pop(0.1), end],
    wing: [keys([0.1, { scaleX: 0 }], [0.4, { scaleX: 1 }, cubicOut]), end],
    socket: [pop(), end],
    plane: [pop(0.1), end],
    board: [keys([0.1, { y: -142, opacity: 0 }], [0.4, { y: 0, opacity: 1 }, cubicOut]), end],
    number: [pop(0.35), end],
  });
};

/** What a seat has won. */
export const wins: Record<string, AnimationSpec> = {
  'fishing/reward/toast': animation(
    { toast: picture('fishing/reward/toast'), number: words('', money(94)) },
    { eff_1_2_num: clip(1.4, { toast: [pop(), out(1.2)], number: [pop(), beat(1.15, 0.3, 0.35, 1), out(1.2)] }) },
  ),
  'fishing/reward/small': animation(
    { toast: picture('fishing/reward/small'), number: words('', money(92)) },
    {
      idle: clip(1, {
        all: [keys([0, { scale: 0.4 }], [0.15, { scale: 1 }, cubicOut], [1, { y: 40 }, sineOut]), fade(0.8, 1)],
        toast: [],
        number: [],
      }),
    },
  ),
  'effs/jiesuan': animation(
    {
      rays: rays(),
      wing: twins('effs/jiesuan/wing', 212, -12),
      socket: picture('effs/jiesuan/socket'),
      plane: picture('', 0, 25),
      board: picture('effs/jiesuan/board', 0, -258),
      number: words('', money(82), 0, -250),
    },
    { jiesuan: settled(3), idle: settled(2.6) },
  ),
  'fishing/reward/coins': animation(
    { coins: swarm(20, ['fishing/game/coin', 'effs/eff_coins_common/coins_common/tilt']) },
    { idle: clip(1.6, { coins: fountain() }) },
  ),
  'fishing/reward/envelopes': animation(
    { envelopes: swarm(12, 'hall/goods/1003') },
    { skill_count_hb: clip(1.6, { envelopes: [flyOut(500, 1.3), fade(1.2, 1.6)] }) },
  ),
};
