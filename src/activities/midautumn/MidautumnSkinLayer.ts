import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { openFestival } from '../festival/openFestival';
import { SkinPackLayer } from '../skinPack/SkinPackLayer';

/** Sells the midautumn skin, and closes when the player has it for good. */
export class MidautumnSkinLayer extends SkinPackLayer {
  override start() {
    this.bind(PayInfo, 'paymentNofity', () => TaskSystemInfo.sendMidautumnStateQuery());
    this.watch(TaskSystemInfo, 'MidautumnState', (state) => {
      if (state.getSkinForever) this.p_finish();
      else this.showPack(state);
    });
    TaskSystemInfo.sendMidautumnStateQuery();
  }

  /** Opens the page where sets of words lend the skin. */
  onClickGet() {
    this.node.destroy();
    openFestival(3);
  }
}
