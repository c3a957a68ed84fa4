import { CMD_FISH } from '~/common/define/CMD_FISH';
import { goodsList } from '~/common/define/goods';
import { push } from '../core/answers';
import { trade } from '../core/goods';
import type { Player } from '../core/players';
import { tutorial } from '../core/tutorial';

/** The number of tutorial steps before this one. */
const STEPS_BEFORE = 3;
const PLANES = 5;
const REWARD = '1001:50000|1201:2|1203:2';

const pushReward = (player: Player) => push(player, CMD_FISH.KILL5PLANE, { msg: '隐藏大奖', items: REWARD });

/** Counts the planes that a new player shoots down, and rewards the fifth. */
export function countPlane(player: Player) {
  const own = tutorial(player);
  if (own.steps !== STEPS_BEFORE || own.planes === PLANES) return;
  own.planes++;
  if (own.planes < PLANES) return;
  pushReward(player);
  trade(player, goodsList(REWARD));
}

/** Sends the message about the reward again, in case it was lost with the connection. The goods are not given twice. */
export function repeatReward(player: Player) {
  const { steps, planes } = tutorial(player);
  if (steps === STEPS_BEFORE && planes === PLANES) pushReward(player);
}
