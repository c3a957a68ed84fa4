import { GOODS_TYPE_AUTO } from '~/common/define/goods';
import { type Player, partOf } from './players';
import { seconds } from './time';

export const HOUR = 3600;

/** When each player's timed goods run out, in seconds. Everybody starts with an hour of auto-fire. */
const ends = partOf('timed', (): Record<number, number> => ({ [GOODS_TYPE_AUTO]: seconds() + HOUR }));

/** Seconds until the goods run out. */
export const timeLeft = (player: Player, goodsID: number) => Math.max(0, (ends(player)[goodsID] ?? 0) - seconds());

export function addTime(player: Player, goodsID: number, time: number) {
  ends(player)[goodsID] = seconds() + timeLeft(player, goodsID) + time;
}
