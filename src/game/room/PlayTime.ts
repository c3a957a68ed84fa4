import { loadPlayTime, PLAYED_ENOUGH, savePlayTime } from '~/activities/luckyCat/playTime';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { openPrefab } from '~/common/ui/screens';
import { RoomFeature } from './RoomFeature';

/** Counts the time at tables, over all visits, for the lucky cat. */
export class PlayTime extends RoomFeature {
  /** In seconds. Starts again at 0 after each reward of the lucky cat. */
  playGameTime = loadPlayTime();

  override onLoad() {
    this.schedule(() => {
      if (this.playGameTime < PLAYED_ENOUGH) this.playGameTime++;
      // The page may be reloaded or killed at any time.
      savePlayTime(this.playGameTime);
    }, 1);
    this.bind(ZhaoCaiInfo, 'backCallMoney', ({ value }) => {
      if (value?.code === 0) this.playGameTime = 0;
    });
  }

  override onDestroy() {
    savePlayTime(this.playGameTime);
  }

  onClickZhao() {
    openPrefab('zhaocaimao', this.room.node, { before: (cat) => cat.init(this) });
  }
}
