import { goodsList } from '~/common/define/goods';
import { trade } from './goods';
import { type Player, partOf } from './players';
import { seconds } from './time';

/** When each player last claimed each reward, in seconds, by the reward's name. */
const taken = partOf('claims', (): Record<string, number> => ({}));

/** Whether a reward was claimed since this time; without a time, whether it was ever claimed. */
export const isTaken = (player: Player, reward: string, since = 0) => (taken(player)[reward] ?? -1) >= since;

/**
 * Gives a reward once, or once since a time, and returns the answer's `code`, `msg` and `items`:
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
