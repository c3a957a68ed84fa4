import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import type { Received } from '~/common/net/commands';
import { type FlashSale, windowsOf } from './flashSale/phases';

type DoubleEleven = Received<typeof CMD_HALL.QUERY_DOUBLE11_GIFT>;

/** New players are offered their package once, unless they have paid before. */
export const isNewPlayerPackageOffered = () =>
  (PayInfo.NewPlayerPackage?.availableTimes ?? 0) > 0 && AccountInfo.menberOrder < 1;

export const isLimitGiftOffered = () => (PayInfo.limitGift?.availableTimes ?? 0) > 0;

/** The last two days are for those who take part: they pay the balance. */
export const FINAL = 2 * 86_400;

export const isDoubleElevenShown = ({ remainTime, payOrderItem }: DoubleEleven) =>
  remainTime > 0 && (remainTime > FINAL || payOrderItem.slice(0, 3).some(({ isShow }) => isShow));

/** A pack with a deposit has its draw of today, or its pool can be collected. */
export const isPackWaiting = ({ buyState, lotteryState, recveState }: DoubleEleven['payOrderItem'][number]) =>
  (buyState === 1 && !lotteryState) || recveState === 1;
export const isDoubleElevenWaiting = ({ payOrderItem }: DoubleEleven) => payOrderItem.some(isPackWaiting);

/** What can be reserved or bought right now: each day's sale is a new one. */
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

/** Whether there is something that the player has not seen yet. */
export const isFlashSaleWaiting = (sale: FlashSale, seenUntil: Record<string, number>) =>
  windowsOpen(sale).some(({ key, to }) => (seenUntil[key] ?? 0) < to);
export function seeFlashSale(sale: FlashSale, seenUntil: Record<string, number>) {
  for (const { key, to } of windowsOpen(sale)) seenUntil[key] = to;
}
