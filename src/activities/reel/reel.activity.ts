/*
 * Describes the reel panel's icon: a tap opens `ZhuanzhuanleLayer`, and the value of each
 * 'ZHUANZHUANLE_REDPOINT' event becomes the icon's `isWaiting`, so the screen itself can clear the
 * dot.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';

export default {
  id: 9,
  type: PANEL,
  sort: 70,
  picture: 'reel',
  caption: '转转乐',
  dot: 'waiting',
  open: opens('ZhuanzhuanleLayer'),
  isThereFromStart: true,
  requests: [TaskSystemInfo.sendQueryZhuanzhuanleInfo],
  // The activity's own screen also changes the red dot.
  follow: (icon) => icon.listen('ZHUANZHUANLE_REDPOINT', (isWaiting) => icon.setState({ isWaiting })),
} satisfies Activity;
