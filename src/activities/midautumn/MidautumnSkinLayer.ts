import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { SkinPackLayer } from '../skinPack/SkinPackLayer';

/** Sells the moon's shadow, and closes once the player has it for good. */
export class MidautumnSkinLayer extends SkinPackLayer {
  override start() {
    this.bind(TaskSystemInfo, 'MidautumnState', ({ value }) => {
      if (value?.getSkinForever) this.p_finish();
      else if (value) this.showPack(value);
    });
    this.bind(PayInfo, 'paymentNofity', () => TaskSystemInfo.sendMidautumnStateQuery());
    TaskSystemInfo.sendMidautumnStateQuery();
  }

  onClickGet() {
    this.node.destroy();
  }
}
