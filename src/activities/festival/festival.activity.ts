import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { opens } from '~/common/ui/opens';
import { showTips } from '~/common/ui/screens';
import { type Activity, PANEL } from '../activity';

const open = opens('section');

export default {
  id: 19,
  type: PANEL,
  sort: 50,
  picture: 'festival',
  caption: '双节活动',
  dot: 'waiting',
  open: () => (TaskSystemInfo.doubleSection?.isOpen ? open() : showTips('活动已经过期！')),
  isThereFromStart: true,
  asks: [TaskSystemInfo.sendDoubleSectionQuery],
  follow: (icon) => icon.hearMark(UIManager.DOUBLE_JIE),
} satisfies Activity;
