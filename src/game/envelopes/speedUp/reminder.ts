import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { countToday } from '~/common/tool/dayTimes';
import { openPrefab } from '~/common/ui/screens';
import type { gameLayer } from '../../gameLayer';

/** Whoever wins fewer vouchers than this hears how to come by more. */
export const FEW = 100;

const MOST_A_DAY = 3;

/** Offers the speed-up pack to whoever has just closed an envelope or the doubling game, a few times a day in all. */
export function showFastReward(room: gameLayer) {
  const key = `${AccountInfo.userId}hongbaofanbei_tiptimes`;
  if (countToday(key, MOST_A_DAY)) openPrefab('hongbaoJiasuLayer', room.node);
}
