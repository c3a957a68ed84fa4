import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { openPrefab, showTips } from '~/common/ui/screens';

/** Opens the festival at one of its pages, counted from 1, as long as it lasts. */
export function openFestival(page = 1) {
  if (TaskSystemInfo.doubleSection?.isOpen) openPrefab('section')?.onClickChoose(null, page);
  else showTips('活动已经过期！');
}
