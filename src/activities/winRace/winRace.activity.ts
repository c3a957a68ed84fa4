/*
 * Describes the race's entry among the activities and keeps its icon in step with the latest race
 * data.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';
import { race } from './seen';

export default {
  id: 21,
  type: PANEL,
  sort: 110,
  picture: 'win-race',
  caption: '赢金争霸',
  dot: 'waiting',
  open: opensBelow('WinRaceLayer'),
  endsForGood: true,
  requests: [TaskSystemInfo.sendQueryWinRaceInfo],
  // The icon waits for attention until the popup's `onLoad` sets `race.isSeen`.
  follow: (icon) =>
    icon.updateFrom(TaskSystemInfo, 'WinRaceInfo', ({ isOpen }) => ({
      isThere: isOpen,
      isWaiting: !race.isSeen,
    })),
} satisfies Activity;
