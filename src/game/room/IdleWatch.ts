import { openPrefab } from '~/common/ui/screens';
import { isAndroid } from '~/config/settings';
import { clock, type Timer } from '~/engine/clock';
import { director } from '~/engine/director';
import { RoomFeature } from './RoomFeature';

/** Seconds without a shot after which the player is asked. */
const IDLE = 180;

/** Asks a player who has stopped firing whether he is still there. */
export class IdleWatch extends RoomFeature {
  private check?: Timer;

  override onLoad() {
    if (isAndroid()) this.reStartFreeTime();
  }

  reStartFreeTime() {
    this.room.freeStartTime = clock.now;
    this.check?.cancel();
    this.check = this.schedule(() => this.checkFree(), 1);
  }

  private checkFree() {
    if (clock.now - this.room.freeStartTime < IDLE) return;
    this.check?.cancel();
    // The popup stays open while the room closes.
    openPrefab('timeOutLayer', director.stage);
  }
}
