/*
 * Describes the entry of the seven nights: how it looks, what it asks the server and what it
 * opens. The icon is there only while the pack's state says that the activity is open.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';
import { ActivityManager } from './ActivityManager';

export default {
  id: 7,
  type: PANEL,
  sort: 40,
  picture: 'seven-nights',
  caption: '凤求凰',
  dot: 'none',
  open: opens('SevenNightSkinLayer'),
  isSilent: true,
  isThereFromStart: true,
  endsForGood: true,
  services: { ActivityManager },
  requests: [TaskSystemInfo.sendSevenNightQuery, TaskSystemInfo.sendSevenNightInfo],
  follow: (icon) => icon.updateFrom(TaskSystemInfo, 'SevenNightState', ({ isOpen }) => ({ isThere: isOpen })),
} satisfies Activity;
