import { goodsList } from '~/common/define/goods';
import { trade } from './goods';
import { type Player, partOf } from './players';
import { seconds } from './time';

/** When each reward was last taken, by a name that its feature gives it. */
const taken = partOf('claims', (): Record<string, number> => ({}));

/** Whether a reward has been taken; of one that comes back, whether it has since then. */
export const isTaken = (player: Player, reward: string, since = 0) => (taken(player)[reward] ?? -1) >= since;

/**
 * Hands out a reward, once or once since a time, and gives the answer's `code`, `msg` and `items`:
 * `claim(player, 'task 3', '1001:500', isDone, startOfDay())`.
 */
export function claim(player: Player, reward: string, items: string, isReady = true, since = 0) {
  if (!isReady) return refusal('还没有达到领取条件');
  if (isTaken(player, reward, since)) return refusal('已经领取过了');
  taken(player)[reward] = seconds();
  trade(player, goodsList(items));
  return { code: 0, msg: '', items };
}

export const refusal = (msg: string) => ({ code: 1, msg, items: '' });
