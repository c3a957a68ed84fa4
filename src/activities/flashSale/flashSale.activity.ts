import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';
import { isFlashSaleWaiting } from './seen';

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
  follow: (icon) =>
    icon.updateFrom(TaskSystemInfo, 'SuperAwardsInfo', (sale) => ({
      isThere: sale.isOpen,
      isWaiting: isFlashSaleWaiting(sale),
    })),
} satisfies Activity;
