import { loadPlayTime, PLAYED_ENOUGH, savePlayTime } from '~/activities/luckyCat/playTime';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { openPrefab } from '~/common/ui/screens';
import { RoomFeature } from './RoomFeature';

/** Counts the time at tables, over all visits, for the lucky cat. */
export class PlayTime extends RoomFeature {
  private seconds = loadPlayTime();

  override onLoad() {
    this.schedule(() => {
      if (this.playGameTime < PLAYED_ENOUGH) this.playGameTime++;
    }, 1);
    this.bind(ZhaoCaiInfo, 'backCallMoney', ({ value }) => {
      if (value?.code === 0) this.playGameTime = 0;
    });
  }

  /** In seconds. Starts again at 0 after each reward of the lucky cat. */
  get playGameTime() {
    return this.seconds;
  }
  /** Stores each change, since the page may be reloaded or killed at any time. */
  set playGameTime(seconds: number) {
    this.seconds = seconds;
    savePlayTime(seconds);
  }

  onClickZhao() {
    openPrefab('zhaocaimao', this.room.node, { before: (cat) => cat.init(this) });
  }
}
