import { loadPlayTime, PLAYED_ENOUGH, savePlayTime } from '~/activities/luckyCat/playTime';
import { openPrefab } from '~/common/ui/screens';
import { RoomFeature } from './RoomFeature';

/** Counts the time played, over visits, for the lucky cat. */
export class PlayTime extends RoomFeature {
  /** In seconds. The cat sets it back after a call. */
  playGameTime = loadPlayTime();

  override onLoad() {
    this.schedule(() => {
      if (this.playGameTime < PLAYED_ENOUGH) this.playGameTime++;
    }, 1);
  }

  override onDestroy() {
    savePlayTime(this.playGameTime);
  }

  onClickZhao() {
    openPrefab('zhaocaimao', this.room.node, { before: (cat) => cat.init(this) });
  }
}
