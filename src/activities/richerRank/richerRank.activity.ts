/*
 * Describes the ranking's icon, which is there until the ranking reports `isFinish`.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { isDayMaxTimes } from '~/common/tool/dayTimes';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';

export default {
  id: 20,
  type: PANEL,
  sort: 100,
  picture: 'richer-rank',
  caption: '财神榜',
  dot: 'unseen',
  open: opensBelow('RicherRank'),
  endsForGood: true,
  requests: [TaskSystemInfo.sendQueryMammonInfo],
  // `RicherRankLayer` counts the visit before it sends its query, so the answer already finds the
  // limit of 1 reached and clears `isWaiting`.
  follow: (icon) =>
    icon.updateFrom(TaskSystemInfo, 'MammonInfo', ({ isFinish }) => ({
      isThere: !isFinish,
      isWaiting: !isDayMaxTimes(AccountInfo.userId, 'richerrank_showtimes', 1),
    })),
} satisfies Activity;
