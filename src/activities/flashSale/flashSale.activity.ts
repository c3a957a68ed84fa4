/*
 * Describes the hall's icon for the flash sale and keeps it current between answers. Each answer
 * sets the icon's state and starts a timer for the next change, which shows the same sale again
 * with its time moved on.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import type { Timer } from '~/engine/clock';
import { type Activity, PANEL } from '../activity';
import type { FlashSale } from './phases';
import { isFlashSaleWaiting, nextChange } from './seen';

export default {
  id: 22,
  type: PANEL,
  sort: 120,
  picture: 'flash-sale',
  caption: '限时秒杀',
  dot: 'unseen',
  open: opensBelow('SuperAwardsLayer'),
  endsForGood: true,
  requests: [TaskSystemInfo.sendQuerySuperAwardsInfo],
  follow(icon) {
    let change: Timer | undefined;
    const show = (sale: FlashSale) => {
      // A new answer replaces the timer of the one before.
      change?.cancel();
      icon.setState({ isThere: sale.isOpen, isWaiting: isFlashSaleWaiting(sale) });
      // The hall may stay open until the next sale begins.
      const nowTime = nextChange(sale);
      // Both are times in seconds: a change at 10:00:00, seen from 09:59:30, comes after 30
      // seconds.
      if (sale.isOpen && Number.isFinite(nowTime))
        change = icon.scheduleOnce(() => show({ ...sale, nowTime }), nowTime - sale.nowTime);
    };
    icon.bind(TaskSystemInfo, 'SuperAwardsInfo', ({ value }) => value && show(value));
  },
} satisfies Activity;
