import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { session } from '~/config/state';
import { by, forever, sequence, sineOut } from '~/engine/actions';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';
import { moveTip } from './menuArea';
import { RoomFeature } from './RoomFeature';

/** Shows a player on his first visit how to steer and fire, until he does. */
export class MoveTip extends RoomFeature {
  move_plane_tips!: Node;

  override layout() {
    return moveTip(this);
  }

  override onLoad() {
    const key = `${AccountInfo.userId}moveTime`;
    const tip = this.move_plane_tips;
    tip.active = !session.isNewPlayer && !storage.get(key);
    if (!tip.active) return;
    storage.set(key, String(clock.date()));
    tip.runAction(forever(sequence(by(1, { y: 20 }, sineOut), by(1, { y: -20 }, sineOut))));
    this.room.rotateLayer.touchListeners.push({
      start: () => {
        tip.active = false;
      },
      passes: true,
      watches: true,
    });
  }

  /** A weapon that the player aims has words of its own. */
  override update() {
    this.move_plane_tips.opacity = this.room.skills.isPaused ? 0 : 255;
  }
}
