import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, RIGHT } from '../activity';
import { isClaimable } from '../claimable';

export default {
  id: 18,
  type: RIGHT,
  sort: 10,
  picture: 'fund',
  caption: '成长基金',
  dot: 'waiting',
  open: opensBelow('growth_found'),
  endsForGood: true,
  requests: [TaskSystemInfo.sendGrowthFundInfo],
  follow: (icon) =>
    icon.updateFrom(TaskSystemInfo, 'GrowthFundInfo', ({ isFinish, isBuy, list }) => ({
      isThere: !isFinish,
      isWaiting: isBuy && list.some(isClaimable),
    })),
} satisfies Activity;
