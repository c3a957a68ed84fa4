import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { openFestival } from '../festival/openFestival';
import { SkinPackLayer } from '../skinPack/SkinPackLayer';

/** Sells the moon's shadow, and closes once the player has it for good. */
export class MidautumnSkinLayer extends SkinPackLayer {
  override start() {
    this.bind(TaskSystemInfo, 'MidautumnState', () => this.show());
    this.bind(PayInfo, 'paymentNofity', () => TaskSystemInfo.sendMidautumnStateQuery());
    this.show();
    TaskSystemInfo.sendMidautumnStateQuery();
  }

  /** For whole sets of the festival's words. */
  onClickGet() {
    this.node.destroy();
    openFestival(3);
  }

  private show() {
    const { MidautumnState: state } = TaskSystemInfo;
    if (state?.getSkinForever) this.p_finish();
    else if (state) this.showPack(state);
  }
}
