/*
 * Describes the moves of the tree, its board and the picture for the final win as data: each entry
 * names its pieces and then, for each clip, how they move. MoneyTree asks for clips and for the
 * piece 'gold' by name, so a new name here is needed there, too. It also waits for the end of some
 * clips, so their lengths set its pace.
 */
import { money } from '~/common/widget/look';
import {
  animation,
  beat,
  clip,
  drop,
  keys,
  type Move,
  pop,
  shake,
  single,
  still,
  swarm,
  sway,
  words,
} from '~/common/widget/motion';
import { sineIn, sineOut } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/** Pops in when first shown, but not again in each round of a loop. */
const popOnce = (): Move => {
  const shown = new WeakSet<object>();
  const first = pop();
  return (pose, time, piece) => {
    // Once a piece was drawn at 0.9 or later, the pop is skipped, so it doesn't pop again when the
    // looped clip starts over at 0.
    if (!shown.has(piece)) first(pose, time, piece);
    if (time >= 0.9) shown.add(piece);
  };
};

/**
 * The fall ends at 0.45, the same moment as LANDING in MoneyTree, when land() shows the impact. A
 * bounce of 70 follows and ends at 0.8, the length of the clip 'in'.
 */
const landing = keys([0, { y: 900 }], [0.45, { y: 0 }, sineIn], [0.62, { y: 70 }, sineOut], [0.8, { y: 0 }, sineIn]);

/** The money tree and the board under it. */
export const moneyTree: Record<string, AnimationSpec> = {
  'effs/money_tree/money_tree': animation(
    {
      pot: single('effs/money_tree/money_tree/pot'),
      // Anchored at the trunk, around which it sways
      crown: single('effs/money_tree/money_tree/crown', 0, 110, { anchorY: 0.2 }),
      coin: swarm(1, 'fishing/game/coin'),
    },
    {
      in: clip(0.8, { all: landing, pot: still, crown: sway(0.4, { angle: 2 }) }),
      shake: clip(0.4, { pot: still, crown: sway(0.4, { angle: 4 }), coin: drop(240, 20, 0.4) }),
      idle: clip(1.6, { pot: still, crown: sway(1.6, { angle: 1.5 }) }),
    },
  ),
  'effs/money_tree/dashboard': animation(
    { board: single('effs/money_tree/dashboard/board'), gold: words('', { ...money(95), fit: 470 }, 40, 8) },
    {
      in: clip(1, { board: popOnce(), gold: popOnce() }),
      shake: clip(0.5, { all: shake(0, 0.5, 4, { x: 10 }), board: still, gold: still }),
      out: clip(1, { board: beat(1.03, 1), gold: beat(1.03, 1) }),
    },
  ),
  'effs/money_tree/money_tree_account': animation(
    { tree: single('eff_planes/plane_0114', 0, 200) },
    { idle1: clip(1.6, { tree: sway(1.6, { angle: 2 }) }) },
  ),
};
