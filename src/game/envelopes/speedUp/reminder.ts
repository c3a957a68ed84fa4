import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { countToday } from '~/common/tool/dayTimes';
import { openPrefab } from '~/common/ui/screens';
import type { gameLayer } from '../../gameLayer';

/** Whoever wins fewer vouchers than this hears how to come by more. */
export const FEW = 100;

const MOST_A_DAY = 3;

/**
 * Offers the speed-up pack to whoever has just closed an envelope or the doubling game, a few times a day in all. Where
 * it is known that there is none, nothing opens only to close again.
 */
export function showFastReward(room: gameLayer) {
  if (PayInfo.hongbaoJiasu?.canUpdate === 0) return;
  const key = `${AccountInfo.userId}hongbaofanbei_tiptimes`;
  if (countToday(key, MOST_A_DAY)) openPrefab('hongbaoJiasuLayer', room.node);
}
