import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { openPrefab } from '~/common/ui/screens';
import { storage } from '~/engine/storage';
import { RoomFeature } from './RoomFeature';

/** Seconds at the table after which the lucky cat calls money. */
const ENOUGH = 600;

/** Counts the time played, over visits, for the lucky cat. */
export class PlayTime extends RoomFeature {
  /** The cat sets it back after a call. */
  playGameTime = 0;

  override onLoad() {
    // What is no number would never count up again.
    this.playGameTime = Number(storage.get(this.key)) || 0;
    this.schedule(() => {
      if (this.playGameTime < ENOUGH) this.playGameTime++;
    }, 1);
  }

  override onDestroy() {
    storage.set(this.key, String(this.playGameTime));
  }

  onClickZhao() {
    openPrefab('zhaocaimao', this.room.node, { before: (cat) => cat.init(this) });
  }

  private get key() {
    return `current_PlayTime${AccountInfo.userId}`;
  }
}
