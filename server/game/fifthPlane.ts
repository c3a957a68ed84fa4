import { CMD_FISH } from '~/common/define/CMD_FISH';
import { goodsList } from '~/common/define/goods';
import { push } from '../core/answers';
import { trade } from '../core/goods';
import type { Player } from '../core/players';
import { tutorial } from '../core/tutorial';

/** The tutorial's steps before this one. */
const BEFORE = 3;
const PLANES = 5;
const REWARD = '1001:50000|1201:2|1203:2';

const tellReward = (player: Player) => push(player, CMD_FISH.KILL5PLANE, { msg: '隐藏大奖', items: REWARD });

/** Rewards the fifth plane that a new player shoots down. */
export function countPlane(player: Player) {
  const own = tutorial(player);
  if (own.steps !== BEFORE || own.planes === PLANES) return;
  own.planes++;
  if (own.planes < PLANES) return;
  tellReward(player);
  trade(player, goodsList(REWARD));
}

/** Whoever lost his connection over the news hears it again; the goods he has. */
export function remindOfReward(player: Player) {
  const { steps, planes } = tutorial(player);
  if (steps === BEFORE && planes === PLANES) tellReward(player);
}
