import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { countToday } from '~/common/tool/dayTimes';
import { openPrefab } from '~/common/ui/screens';
import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
import type { gameLayer } from '../../gameLayer';

/** A player who wins fewer vouchers than this gets a hint on how to win more. */
export const FEW_VOUCHERS = 100;

/** Whether the speed-up's button is there. New players don't see it before the tutorial ends. */
export const isSpeedUpOffered = () => PayInfo.hongbaoJiasu?.canUpdate === 1 && !session.isNewPlayer && !isReviewed();

const MOST_A_DAY = 3;

/**
 * Offers the speed-up pack after an envelope or the doubling game was closed, a few times a day in all. Opens nothing
 * if the server has said that there is no pack, because the popup would close again at once.
 */
export function showFastReward(room: gameLayer) {
  if (PayInfo.hongbaoJiasu?.canUpdate === 0) return;
  const key = `${AccountInfo.userId}hongbaofanbei_tiptimes`;
  if (countToday(key, MOST_A_DAY)) openPrefab('hongbaoJiasuLayer', room.node);
}
