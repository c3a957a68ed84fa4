import { ofPlayer } from '~/engine/observable';
import { type FlashSale, windowsOf } from './phases';

/** What the player has seen since he signed in. */
export const seen = ofPlayer(() => ({
  /** Reservations and sales, with the time at which each ends. */
  until: {} as Record<string, number>,
  /** The packs that he has seen on sale, by their ids. */
  sold: new Set<number>(),
}));

/** The packs that can be reserved or bought right now. Each day has its own keys. */
const windowsOpen = ({ nowTime, payitem }: FlashSale) =>
  payitem
    .flatMap((item) => {
      const { reserveStart, reserveEnd, buyStart, buyEnd } = windowsOf(item, nowTime);
      return [
        { key: `reserve_id${item.id}`, from: reserveStart, to: reserveEnd },
        { key: `buy_id${item.id}`, from: buyStart, to: buyEnd },
      ];
    })
    .filter(({ from, to }) => from <= nowTime && nowTime < to);

/** Whether the player has not seen one of these packs yet. */
export const isFlashSaleWaiting = (sale: FlashSale) =>
  windowsOpen(sale).some(({ key, to }) => (seen.until[key] ?? 0) < to);
export function markFlashSaleSeen(sale: FlashSale) {
  for (const { key, to } of windowsOpen(sale)) seen.until[key] = to;
}
