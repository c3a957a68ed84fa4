import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { session } from '~/config/state';
import { by, forever, sequence, sineOut } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';
import { moveTip } from './MoveTip.layout';
import { RoomFeature } from './RoomFeature';

/** How far over the own plane it hangs, and how far its words go to either side: buttons stand beside them. */
const ABOVE = 300;
const REACH = 130;

/** Shows a player on his first visit which plane is his and how to steer and fire, until he does. */
export class MoveTip extends RoomFeature {
  move_plane_tips!: Node;
  words!: Node;
  private readonly shownAt = clock.now;

  override layout() {
    return moveTip(this);
  }

  override onLoad() {
    const key = `${AccountInfo.userId}moveTime`;
    const tip = this.move_plane_tips;
    tip.active = !session.isNewPlayer && !storage.get(key);
    if (!tip.active) return;
    storage.set(key, String(clock.date()));
    tip.children[0]!.runAction(forever(sequence(by(1, { y: 20 }, sineOut), by(1, { y: -20 }, sineOut))));
    this.room.rotateLayer.touchListeners.push({
      start: () => {
        tip.active = false;
      },
      passes: true,
      watches: true,
    });
  }

  override update() {
    const { my, skills, freeStartTime } = this.room;
    const tip = this.move_plane_tips;
    // Cards and auto-fire shoot without a finger.
    if (freeStartTime > this.shownAt) tip.active = false;
    // It comes in with the plane. A weapon that the player aims has words of its own.
    const isShown = my && my.cannon.y >= 0 && !skills.isPaused;
    tip.opacity = isShown ? 255 : 0;
    if (!isShown) return;
    const { x, y } = tip.parent!.toLocal(my.cannon.toWorld({ x: 0, y: ABOVE }));
    tip.setPosition(x, y);
    this.words.x = clamp(x, -REACH, REACH) - x;
  }
}
