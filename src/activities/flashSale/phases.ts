/*
 * Turns a pack's opening hours and the current time into what its row shows. The hours become
 * timestamps, the timestamps give the phase and the moment it ends, and phase and pack together
 * give the texts and the button. Nothing is stored between calls, so a caller can recompute a row
 * at any time, but it must pass the same `now` in seconds to each step, or the countdown and the
 * phase may disagree.
 */
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import type { Received } from '~/common/net/commands';
import { formatTimeString } from '~/common/tool/time';

export type FlashSale = Received<typeof CMD_HALL.QUERY_SEC_SKILL>;
export type SeckillItem = FlashSale['payitem'][number];

/** The phases of a pack during its day. */
export const TASK_STATUS = {
  BEFORE_SUBSCIRBE: 0,
  IN_SUBSCRIBE: 1,
  BETWEEN_SUBSCRIBE_BUY: 2,
  IN_BUY: 3,
  OUT_BUY: 4,
} as const;

/** When a pack can be reserved and bought, in seconds. The hours are local time on the server's day. */
export function windowsOf(item: SeckillItem, now: number) {
  // `setHours` changes the new date and returns milliseconds, hence the division. With `now` at
  // 10:15:42, hour 20 and minute 0 give 20:00:00 of that same day.
  const at = (hour: number, minute: number) => new Date(now * 1000).setHours(hour, minute, 0, 0) / 1000;
  return {
    reserveStart: at(item.reserveStart, item.reserveStartMinute),
    reserveEnd: at(item.reserveEnd, item.reserveEndMinute),
    buyStart: at(item.buyStart, item.buyStartMinute),
    buyEnd: at(item.buyEnd, item.buyEndMinute),
  };
}

export interface Phase {
  taskStatus: (typeof TASK_STATUS)[keyof typeof TASK_STATUS];
  /** When the next phase begins; `Infinity` after the last one. */
  target: number;
}
/**
 * The comparisons run in the order of the day, so each one may assume that the earlier times have
 * passed. Every phase includes its start but not its end: with reservations until 11:00 and the
 * sale from 12:00, 11:00 sharp is already in between.
 */
export function phaseOf(item: SeckillItem, now: number): Phase {
  const { reserveStart, reserveEnd, buyStart, buyEnd } = windowsOf(item, now);
  if (now < reserveStart) return { taskStatus: TASK_STATUS.BEFORE_SUBSCIRBE, target: reserveStart };
  // A player with a reservation waits for the sale, so his countdown skips the gap. Without one,
  // the end of the reservations is the next change.
  if (now < reserveEnd) return { taskStatus: TASK_STATUS.IN_SUBSCRIBE, target: item.isReserve ? buyStart : reserveEnd };
  if (now < buyStart) return { taskStatus: TASK_STATUS.BETWEEN_SUBSCRIBE_BUY, target: buyStart };
  if (now < buyEnd) return { taskStatus: TASK_STATUS.IN_BUY, target: buyEnd };
  return { taskStatus: TASK_STATUS.OUT_BUY, target: Number.POSITIVE_INFINITY };
}
/**
 * Typed as plain numbers so that `includes` accepts every status, not just these three.
 */
const RUNNING: number[] = [TASK_STATUS.IN_SUBSCRIBE, TASK_STATUS.BETWEEN_SUBSCRIBE_BUY, TASK_STATUS.IN_BUY];
export const isRunning = ({ taskStatus }: Phase) => RUNNING.includes(taskStatus);

/** What a row shows. */
export interface Look {
  status: string;
  /** Whether it can be reserved or bought right now. */
  isOn?: boolean;
  /** The text of the button, if there is one. */
  button?: string;
  canPress?: boolean;
  isSoldOut?: boolean;
  stock: string;
  share: number;
}

export function lookOf(
  { isReserve, isBuy, pool, buyed }: SeckillItem,
  { taskStatus, target }: Phase,
  now: number,
): Look {
  // Used only in phases with a finite target; after the sale the target is `Infinity`.
  const until = (what: string) => `${formatTimeString(target - now)} 后可${what}`;
  const full = { stock: `限量 ${pool} 件`, share: 1 };
  if (taskStatus === TASK_STATUS.BEFORE_SUBSCIRBE) return { ...full, status: until('预约'), button: '等待预约' };
  if (taskStatus === TASK_STATUS.IN_SUBSCRIBE && !isReserve)
    return { ...full, status: '现可预约', isOn: true, button: '免费预约', canPress: true };
  // During the reservations only players who have reserved get here, so '未预约' appears in the gap
  // alone.
  if (taskStatus === TASK_STATUS.IN_SUBSCRIBE || taskStatus === TASK_STATUS.BETWEEN_SUBSCRIBE_BUY)
    return { ...full, status: until('秒杀'), button: isReserve ? '等待秒杀' : '未预约' };
  if (taskStatus === TASK_STATUS.OUT_BUY)
    return { status: '秒杀已结束', isSoldOut: true, stock: '仅剩 0 件', share: 0 };

  // Never negative, even if more packs are counted as bought than the pool holds. A pool of 100
  // with 30 bought leaves 70 and a share of 0.7.
  const left = Math.max(0, pool - buyed);
  const sale = { status: '正在秒杀', isOn: true, stock: `仅剩 ${left} 件`, share: left / pool };
  // Tested before the stock, so a player without a reservation reads '未预约' even when nothing is
  // left.
  if (!isReserve) return { ...sale, button: '未预约' };
  if (!left) return { ...sale, isSoldOut: true };
  return isBuy ? { ...sale, button: '已经秒杀' } : { ...sale, button: '立即秒杀', canPress: true };
}
