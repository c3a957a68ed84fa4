import { game } from '~/config/state';
import type { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';
import { Sprite } from '~/engine/widgets/sprite';
import { RoomFeature } from './RoomFeature';

/** Pixels per second: the plane takes off, races up through the clouds and settles. */
const START = 20;
const CRUISE = 120;
const TICK = 0.02;
/** Up to which tick the speed grows, and from which it sinks again. */
const GROWS = 30;
const SINKS = 50;
/** The tiles overlap a little: where their soft edges met, a dark line would show. */
const OVERLAP = 2;
/** Wider than the screen: no edge shows when a big kill shakes it. */
const WIDTH = 1.1;
/** As low as a tall phone shows the sky. */
const BOTTOM = -view.height / 2 - BEYOND;
/** After a longer one the sky just goes on: no tile jumps over the other. */
const LONGEST_FRAME = 0.1;

/** The sky below: three tiles of one picture that scroll by without end. */
export class Backdrop extends RoomFeature {
  private tiles: Node[] = [];
  private bgSpeed = START;

  override onLoad() {
    const { bgNode, bgNode1, bgNode2, roomIndex } = this.room;
    this.tiles = [bgNode, bgNode1, bgNode2];
    const picture = `feiji/game/bg/room${game.isVipRoom ? 'Vip' : roomIndex}`;
    for (const [index, tile] of this.tiles.entries()) {
      tile.addComponent(new Sprite(picture));
      tile.width *= WIDTH;
      tile.y = BOTTOM + index * (tile.height - OVERLAP);
    }
    let tick = 0;
    const ramp = this.schedule(() => {
      tick++;
      if (tick < GROWS) this.bgSpeed *= 1.2;
      else if (tick >= SINKS) this.bgSpeed /= 1.1;
      if (tick < SINKS || this.bgSpeed > CRUISE) return;
      this.bgSpeed = CRUISE;
      ramp.cancel();
    }, TICK);
  }

  override update(dt: number) {
    const way = Math.min(dt, LONGEST_FRAME) * this.bgSpeed;
    for (const tile of this.tiles) {
      tile.y -= way;
      // Below all that can be seen it goes on top of the others.
      if (tile.y <= BOTTOM - tile.height) tile.y += this.tiles.length * (tile.height - OVERLAP);
    }
  }
}
