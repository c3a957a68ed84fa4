import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { openPrefab, showTips } from '~/common/ui/screens';

/** Opens the festival at one of its pages, from 1, while it is on. */
export function openFestival(page = 1) {
  if (TaskSystemInfo.doubleSection?.isOpen) openPrefab('section')?.onClickChoose(page);
  else showTips('活动已经过期！');
}
