import type { PayInfo } from '~/common/datamodel/hall/PayInfo';

// The states of a pack in the pre-sale: its payments and its pool.

export type PresalePack = NonNullable<typeof PayInfo.double11Gift>['payOrderItem'][number];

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
