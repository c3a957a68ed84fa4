/*
 * Describes the entry of the invitations. It asks for ShareInfo itself, so the icon can show that
 * vouchers are waiting before the popup has been opened.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';

export default {
  id: 3,
  type: PANEL,
  sort: 20,
  picture: 'invite',
  caption: '邀请好友',
  dot: 'waiting',
  open: opensBelow('share'),
  isThereFromStart: true,
  requests: [TaskSystemInfo.sendQueryShareInfo],
  follow: (icon) =>
    icon.updateFrom(TaskSystemInfo, 'ShareInfo', ({ spreadPresent }) => ({ isWaiting: spreadPresent > 0 })),
} satisfies Activity;
