/*
 * Describes the panel entry of the voucher tasks, with the requests for its state and list.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { opens } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';

export default {
  id: 17,
  type: PANEL,
  sort: 90,
  picture: 'day-task',
  caption: '红包任务',
  dot: 'waiting',
  open: opens('dayGift'),
  requests: [PayInfo.sendQueryDayTaskHBState, PayInfo.sendQueryIntoDayTask],
  // `OpenTask` decides whether the icon is there, and the mark drives its dot.
  follow(icon) {
    icon.updateFrom(PayInfo, 'OpenTask', ({ isOpen }) => ({ isThere: isOpen }));
    icon.updateFromMark(UIManager.DAY_TASK_HONG);
  },
} satisfies Activity;
