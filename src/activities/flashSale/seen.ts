import { ofPlayer } from '~/engine/observable';
import { type FlashSale, windowsOf } from './phases';

/** What the player has seen since he signed in. */
export const seen = ofPlayer(() => ({
  /** Reservations and sales, with the time at which each ends. */
  until: {} as Record<string, number>,
  /** The packs that he has seen on sale, by their ids. */
  sold: new Set<number>(),
}));

/** Today's reservations and sales. */
const windowsToday = ({ nowTime, payitem }: FlashSale) =>
  payitem.flatMap((item) => {
    const { reserveStart, reserveEnd, buyStart, buyEnd } = windowsOf(item, nowTime);
    return [
      { key: `reserve_id${item.id}`, from: reserveStart, to: reserveEnd },
      { key: `buy_id${item.id}`, from: buyStart, to: buyEnd },
    ];
  });
/** The packs that can be reserved or bought right now. */
const windowsOpen = (sale: FlashSale) =>
  windowsToday(sale).filter(({ from, to }) => from <= sale.nowTime && sale.nowTime < to);

/** When the next reservation or sale begins or ends today; `Infinity` if none does. */
export const nextChange = (sale: FlashSale) =>
  Math.min(...windowsToday(sale).flatMap(({ from, to }) => [from, to].filter((time) => time > sale.nowTime)));

/** Whether the player has not seen one of these packs yet. */
export const isFlashSaleWaiting = (sale: FlashSale) =>
  windowsOpen(sale).some(({ key, to }) => (seen.until[key] ?? 0) < to);
export function markFlashSaleSeen(sale: FlashSale) {
  for (const { key, to } of windowsOpen(sale)) seen.until[key] = to;
}
