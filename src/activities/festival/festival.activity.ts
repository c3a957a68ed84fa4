/*
 * Describes the festival to the hall as a panel activity: it opens the popup, asks for the
 * festival data and lets the icon follow the DOUBLE_JIE mark.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { type Activity, PANEL } from '../activity';
import { openFestival } from './openFestival';

export default {
  id: 19,
  type: PANEL,
  sort: 50,
  picture: 'festival',
  caption: '双节活动',
  dot: 'waiting',
  open: () => openFestival(),
  isThereFromStart: true,
  requests: [TaskSystemInfo.sendDoubleSectionQuery],
  follow: (icon) => icon.updateFromMark(UIManager.DOUBLE_JIE),
} satisfies Activity;
