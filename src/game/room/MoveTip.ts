import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { session } from '~/config/state';
import { by, forever, sequence, sineOut } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';
import { moveTip } from './MoveTip.layout';
import { RoomFeature } from './RoomFeature';

/** Height of the tip above the own plane, and how far its text moves to either side before it would cover buttons. */
const ABOVE = 300;
const REACH = 130;

/** Shows a player on his first visit which plane is his and how to steer and fire it, until he does so. */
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
      late: true,
    });
  }

  override update() {
    const { my, skills, freeStartTime } = this.room;
    const tip = this.move_plane_tips;
    // Skill cards and auto-fire shoot without a touch.
    if (freeStartTime > this.shownAt) tip.active = false;
    // The tip appears together with the plane. While the player aims a weapon, that shows its own text.
    const isShown = my && my.cannon.y >= 0 && !skills.isPaused;
    tip.opacity = isShown ? 255 : 0;
    if (!isShown) return;
    const { x, y } = tip.parent!.toLocal(my.cannon.toWorld({ x: 0, y: ABOVE }));
    tip.setPosition(x, y);
    this.words.x = clamp(x, -REACH, REACH) - x;
  }
}
