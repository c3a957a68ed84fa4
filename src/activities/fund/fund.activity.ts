/*
 * Describes the growth fund's icon in the hall, which opens the popup and disappears once the fund
 * is finished. Its state comes from the task model, which is asked again after events that may
 * complete a task.
 */
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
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
  // Claimable tasks count only in a bought fund, since rewards are locked before that.
  follow(icon) {
    icon.updateFrom(TaskSystemInfo, 'GrowthFundInfo', ({ isFinish, isBuy, list }) => ({
      isThere: !isFinish,
      isWaiting: isBuy && list.some(isClaimable),
    }));
    // The daily sign-in or a draw may have finished a task.
    icon.bind(SignInfo, 'sign', ({ value }) => value?.code === 0 && TaskSystemInfo.sendGrowthFundInfo());
    icon.bind(
      TaskSystemInfo,
      'LuckyLotteryResult',
      ({ value }) => value?.code === 0 && TaskSystemInfo.sendGrowthFundInfo(),
    );
  },
} satisfies Activity;
