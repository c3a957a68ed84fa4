import type { Node } from '~/engine/node';
import { RoomFeature } from '../room/RoomFeature';
import type { fish } from '../world/fish';

/** The player's finger on the play field: it steers the own plane and fires it. */
export class Firing extends RoomFeature {
  click(x: number, y: number) {
    this.room.lastClick = { x, y };
  }
  /** The first shot of a touch. */
  touchFire(_point: { x: number; y: number }) {}
  /** The own seat's shot; in lock mode it finds its target itself. */
  fireToPonit(_point?: { x: number; y: number } | null, _isForceFire = false) {}
  /** Whether a target can be shot at. */
  checkFishValid(target: fish | null | undefined): target is fish {
    return Boolean(target?.isFishValid());
  }
  /** A bullet's net has opened. */
  catchFishWithNet(_bullet: Node) {}
}
