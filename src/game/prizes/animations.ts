/*
 * Describes the animations of the money tree and the monkeys as data: each entry names its pieces
 * and then the clips that move them. Motions used more than once are defined above the table,
 * either as key frames or as functions that make a new motion. Clip lengths and key times belong
 * together, so a change to one usually calls for a look at the other.
 */
import { money } from '~/common/widget/look';
import {
  animation,
  beat,
  clip,
  drop,
  keys,
  type Move,
  picture,
  pop,
  shake,
  still,
  swarm,
  sway,
  words,
} from '~/common/widget/motion';
import { cubicOut, sineIn, sineOut } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/** Pops when it first shows, not with every round of a loop. */
const popOnce = (): Move => {
  // Remembered for each piece, and weakly, so that pieces no longer in use can be collected. Every
  // call of popOnce has a set of its own.
  const shown = new WeakSet<object>();
  const first = pop();
  return (pose, time, piece) => {
    if (!shown.has(piece)) first(pose, time, piece);
    // The mark is set late so that the pop can play out first. A clip shorter than 0.9 would not
    // get here and would pop again in each round.
    if (time >= 0.9) shown.add(piece);
  };
};

/**
 * Falls from 900 to the ground in 0.45 s, bounces up by 70 and rests at 0.8 s, which is just the
 * length of the tree's "in" clip.
 */
const landing = keys([0, { y: 900 }], [0.45, { y: 0 }, sineIn], [0.62, { y: 70 }, sineOut], [0.8, { y: 0 }, sineIn]);

/**
 * The lid flies off to the side while turning, and has faded out completely at 0.8 s, before the
 * winning and losing clips end.
 */
const lidOff = keys([0, {}], [0.5, { x: 190, y: 260, angle: -200 }, cubicOut], [0.8, { y: 200, opacity: 0 }, sineIn]);
const hopping = keys(
  [0.3, {}],
  [0.45, { y: 40 }, sineOut],
  [0.6, { y: 0 }, sineIn],
  [0.75, { y: 40 }, sineOut],
  [0.9, { y: 0 }, sineIn],
);
/** The two monkeys do the same, each under its own clip names. */
const monkey = (side: 'left' | 'right') => {
  // The suffix keeps the clip names apart, so the results for both sides can be spread into one
  // table without overwriting each other.
  const end = side === 'left' ? 'l' : 'r';
  // Shorter down in the barrel: it must not stick out below.
  const jump = keys(
    [0.1, { y: -150, scaleY: 0.4 }],
    [0.3, { y: 10, scaleY: 1 }, cubicOut],
    [1, {}],
    [1.2, { y: -150, scaleY: 0.4 }, sineIn],
  );
  // For "left" this yields idle_l, win_l and lose_l, which move the piece named left. The sign of
  // the winner is down again at 1.4 s and the loser's at 1.2 s, each at the end of its clip.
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

/** The money tree and the guessing monkeys. */
export const games: Record<string, AnimationSpec> = {
  'effs/money_tree/money_tree': animation(
    {
      pot: picture('effs/money_tree/money_tree/pot'),
      // Turns round the trunk
      crown: picture('effs/money_tree/money_tree/crown', 0, 110, { anchorY: 0.2 }),
      coin: swarm(1, 'fishing/game/coin'),
    },
    {
      in: clip(0.8, { all: landing, pot: still, crown: sway(0.4, { angle: 2 }) }),
      shake: clip(0.4, { pot: still, crown: sway(0.4, { angle: 4 }), coin: drop(240, 20, 0.4) }),
      idle: clip(1.6, { pot: still, crown: sway(1.6, { angle: 1.5 }) }),
    },
  ),
  'effs/money_tree/dashboard': animation(
    { board: picture('effs/money_tree/dashboard/board', 0, -284), gold: words('', money(84), 36, -276) },
    {
      in: clip(1, { board: popOnce(), gold: popOnce() }),
      shake: clip(0.5, { all: shake(0, 0.5, 4, { x: 10 }), board: still, gold: still }),
      out: clip(1, { board: beat(1.03, 1), gold: beat(1.03, 1) }),
    },
  ),
  'effs/money_tree/money_tree_account': animation(
    { tree: picture('eff_planes/plane_0114', 0, 200) },
    { idle1: clip(1.6, { tree: sway(1.6, { angle: 2 }) }) },
  ),
  'fishing/monkey': animation(
    {
      left: picture('fishing/monkey/left'),
      right: picture('fishing/monkey/right'),
      win: picture('fishing/monkey/win'),
      lose: picture('fishing/monkey/lose'),
      barrel: picture('fishing/monkey/barrel', 0, -192),
      lid: picture('fishing/monkey/lid', 0, -119),
    },
    { ...monkey('left'), ...monkey('right') },
  ),
};
