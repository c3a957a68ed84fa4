import type { PayInfo } from '~/common/datamodel/hall/PayInfo';

// How a pack of the pre-sale stands: what is to be paid for it, and what its pool waits for.

export type PresalePack = NonNullable<typeof PayInfo.double11Gift>['payOrderItem'][number];

/** `early` has its deposit, and waits for the days of the balance. */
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
