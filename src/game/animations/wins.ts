import { money } from '~/common/widget/look';
import {
  animation,
  beat,
  clip,
  fade,
  flyOut,
  fountain,
  frame,
  keys,
  out,
  picture,
  pop,
  rays,
  still,
  swarm,
  twins,
  words,
} from '~/common/widget/motion';
import { cubicOut, sineOut } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/** The golden seat of a big win; `plane` shows what was won with, `number` how much. */
const settled = (length: number) =>
  clip(length, {
    all: out(length - 0.2),
    rays: pop(0.1),
    wing: keys([0.1, { scaleX: 0 }], [0.4, { scaleX: 1 }, cubicOut]),
    socket: pop(),
    plane: pop(0.1),
    board: keys([0.1, { y: -142, opacity: 0 }], [0.4, { y: 0, opacity: 1 }, cubicOut]),
    number: pop(0.35),
  });

/** What a seat has won. */
export const wins: Record<string, AnimationSpec> = {
  'fishing/reward/toast': animation(
    { toast: picture('fishing/reward/toast'), number: words('', money(94)) },
    { eff_1_2_num: clip(1.4, { all: [pop(), out(1.2)], toast: still, number: beat(1.15, 0.3, 0.35, 1) }) },
  ),
  'fishing/reward/small': animation(
    { toast: picture('fishing/reward/small'), number: words('', money(55)) },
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
      rays: rays(),
      wing: twins('effs/jiesuan/wing', 212, -12),
      socket: picture('effs/jiesuan/socket'),
      plane: frame(330, 0, 25),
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
