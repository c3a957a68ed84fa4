import { GOODS_TYPE_AUTO } from '~/common/define/goods';
import { type Player, partOf } from './players';
import { seconds } from './time';

const HOUR = 3600;

/** When the goods that serve for a time run out; everybody begins with an hour of auto-fire. */
const ends = partOf('timed', (): Record<number, number> => ({ [GOODS_TYPE_AUTO]: seconds() + HOUR }));

/** Seconds for which goods can still be used. */
export const timeLeft = (player: Player, goodsID: number) => Math.max(0, (ends(player)[goodsID] ?? 0) - seconds());

export function addTime(player: Player, goodsID: number, time: number) {
  ends(player)[goodsID] = seconds() + timeLeft(player, goodsID) + time;
}
