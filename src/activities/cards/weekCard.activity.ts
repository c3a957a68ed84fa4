/*
 * Describes the entry for the week and month cards: its place, picture and caption, the popup it
 * opens, and the mark that its icon follows.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { opens } from '~/common/ui/opens';
import { type Activity, LEFT } from '../activity';

export default {
  id: 5,
  type: LEFT,
  sort: 10,
  picture: 'week-card',
  caption: '周卡月卡',
  dot: 'waiting',
  open: opens('weekCardLayer'),
  isThereFromStart: true,
  requests: [PayInfo.sendQueryWeekZZCardRequest],
  follow: (icon) => icon.updateFromMark(UIManager.WEEK_MONTHCARD),
} satisfies Activity;
