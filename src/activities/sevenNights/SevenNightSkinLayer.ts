import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { onNewDay } from '~/common/ui/newDay';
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
    this.bind(TaskSystemInfo, 'SevenNightState', () => this.show());
    this.bind(TaskSystemInfo, 'SevenNightInfo', () => this.show());
    this.bind(PayInfo, 'paymentNofity', query);
    onNewDay(this, query);
    this.show();
    query();
  }

  onClickGet() {
    this.node.destroy();
    openPrefab('SevenNightLayer');
  }

  private show() {
    const { SevenNightState, SevenNightInfo } = TaskSystemInfo;
    if (SevenNightState) this.showPack(SevenNightState);
    dotOf(this.getBtn).active = SevenNightInfo !== null && ActivityManager.checkRedPoint(SevenNightInfo);
  }
}
