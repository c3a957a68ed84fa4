import type { PayInfo } from '~/common/datamodel/hall/PayInfo';

type Sale = NonNullable<typeof PayInfo.double11Gift>;
export type PresalePack = Sale['payOrderItem'][number];

/** The last two days, in seconds: players who paid a deposit now pay the balance. */
export const FINAL = 2 * 86_400;

export const isDoubleElevenShown = ({ remainTime, payOrderItem }: Sale) =>
  remainTime > 0 && (remainTime > FINAL || payOrderItem.slice(0, 3).some(({ isShow }) => isShow));

/** Whether the pack has a draw left today, or its pool can be claimed. */
export const isPackWaiting = ({ buyState, lotteryState, recveState }: PresalePack, isPresale: boolean) =>
  (isPresale && buyState === 1 && !lotteryState) || recveState === 1;
export const isDoubleElevenWaiting = ({ remainTime, payOrderItem }: Sale) =>
  payOrderItem.some((pack) => isPackWaiting(pack, remainTime > FINAL));

// The states of a pack: its payments and its pool.

/** `early`: the deposit is paid, and the balance can't be paid yet. */
export type BuyState = 'deposit' | 'early' | 'balance' | 'bought' | 'over';
export type PoolState = 'closed' | 'draw' | 'drawn' | 'unpaid' | 'ready' | 'taken' | 'over';

export function buyStateOf({ buyState, isShow }: PresalePack, isPresale: boolean): BuyState {
  if (buyState === 2) return 'bought';
  if (isPresale) return buyState === 1 ? 'early' : 'deposit';
  return isShow ? 'balance' : 'over';
}

export function poolStateOf(pack: PresalePack, isPresale: boolean): PoolState {
  if (!isPresale) return (pack.isShow && (['unpaid', 'ready', 'taken'] as const)[pack.recveState]) || 'over';
  if (pack.buyState === 0) return 'closed';
  return pack.lotteryState ? 'drawn' : 'draw';
}
