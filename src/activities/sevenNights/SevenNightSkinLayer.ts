/*
 * Shows the state of the pack, with a red dot on the button that leads to the tasks while one of
 * them can be claimed. Pack and tasks are asked for together, at the start and after a payment,
 * since a payment can change both.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { openPrefab } from '~/common/ui/screens';
import { dotOf } from '~/common/widget/kit';
import { SkinPackLayer } from '../skinPack/SkinPackLayer';
import { ActivityManager } from './ActivityManager';

/** Sells the phoenix, or leads to the tasks that lend it. */
export class SevenNightSkinLayer extends SkinPackLayer {
  override start() {
    const query = () => {
      TaskSystemInfo.sendSevenNightInfo();
      TaskSystemInfo.sendSevenNightQuery();
    };
    this.watch(TaskSystemInfo, 'SevenNightState', (pack) => this.showPack(pack));
    this.watch(TaskSystemInfo, 'SevenNightInfo', (tasks) => {
      dotOf(this.getBtn).active = ActivityManager.checkRedPoint(tasks);
    });
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && query());
    query();
  }

  onClickGet() {
    // Closes this popup first, so that the two are not stacked.
    this.node.destroy();
    openPrefab('SevenNightLayer');
  }
}
