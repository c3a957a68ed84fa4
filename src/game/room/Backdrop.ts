import { game } from '~/config/state';
import type { Node } from '~/engine/node';
import { BEYOND, fromBottom } from '~/engine/view';
import { Sprite } from '~/engine/widgets/sprite';
import { RoomFeature } from './RoomFeature';

/** Speeds in pixels per second: the plane takes off, races up through the clouds, then cruises. */
const START = 20;
const CRUISE = 120;
const TICK = 0.02;
/** The speed grows up to the first of these ticks, and sinks from the second one on. */
const GROWS = 30;
const SINKS = 50;
/** Pixels by which the tiles overlap. Without them a dark line shows between their soft edges. */
const OVERLAP = 2;
/** The tiles are this much wider than the screen, so that no edge shows when a big kill shakes them. */
const WIDTH = 1.1;
/** Seconds that one frame scrolls at most, so that no tile jumps over another. */
const LONGEST_FRAME = 0.1;

/** The background: three tiles of one picture that scroll down without end. */
export class Backdrop extends RoomFeature {
  private tiles: Node[] = [];
  private bgSpeed = START;
  /** The lowest edge that a tall phone shows. */
  private readonly bottom = fromBottom(-BEYOND);

  override onLoad() {
    const { bgNode, bgNode1, bgNode2, roomIndex } = this.room;
    this.tiles = [bgNode, bgNode1, bgNode2];
    const picture = `feiji/game/bg/room${game.isVipRoom ? 'Vip' : roomIndex}`;
    for (const [index, tile] of this.tiles.entries()) {
      tile.addComponent(new Sprite(picture));
      tile.width *= WIDTH;
      tile.y = this.bottom + index * (tile.height - OVERLAP);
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
      // A tile that has left the screen at the bottom goes on top of the others.
      if (tile.y <= this.bottom - tile.height) tile.y += this.tiles.length * (tile.height - OVERLAP);
    }
  }
}
