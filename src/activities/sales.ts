import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import type { Received } from '~/common/net/commands';
import { type FlashSale, windowsOf } from './flashSale/phases';

type DoubleEleven = Received<typeof CMD_HALL.QUERY_DOUBLE11_GIFT>;

/** New players are offered their pack once, if they have never paid. */
export const isNewPlayerPackageOffered = () =>
  (PayInfo.NewPlayerPackage?.availableTimes ?? 0) > 0 && AccountInfo.menberOrder < 1;

export const isLimitGiftOffered = () => (PayInfo.limitGift?.availableTimes ?? 0) > 0;

/** The last two days, in seconds: players who paid a deposit now pay the balance. */
export const FINAL = 2 * 86_400;

export const isDoubleElevenShown = ({ remainTime, payOrderItem }: DoubleEleven) =>
  remainTime > 0 && (remainTime > FINAL || payOrderItem.slice(0, 3).some(({ isShow }) => isShow));

/** Whether the pack has a draw left today, or its pool can be claimed. */
export const isPackWaiting = ({ buyState, lotteryState, recveState }: DoubleEleven['payOrderItem'][number]) =>
  (buyState === 1 && !lotteryState) || recveState === 1;
export const isDoubleElevenWaiting = ({ payOrderItem }: DoubleEleven) => payOrderItem.some(isPackWaiting);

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
export const isFlashSaleWaiting = (sale: FlashSale, seenUntil: Record<string, number>) =>
  windowsOpen(sale).some(({ key, to }) => (seenUntil[key] ?? 0) < to);
export function markFlashSaleSeen(sale: FlashSale, seenUntil: Record<string, number>) {
  for (const { key, to } of windowsOpen(sale)) seenUntil[key] = to;
}
