import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { random } from '~/common/tool/random';
import { node, on, sprite } from '~/common/widget/kit';
import { type Point, remove, sequence, to } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { SeatGame } from '../../room/SeatGame';
import { LiuXingYuStone } from './LiuXingYuStone';

/** The possible places of a shower, as shares of the screen's size, from its middle. */
const COLUMNS = [-0.25, -0.15, -0.05, 0, 0.05, 0.15, 0.25];
const ROWS = [0.35, 0.25, 0.15, 0.05];
const centres = () => ROWS.flatMap((y) => COLUMNS.map((x): Point => ({ x: x * view.width, y: y * view.height })));

/** The radius of the area. All of it is always on the screen. */
const RADIUS = 170;
/** The area is a grid with this many columns and rows. */
const CELLS = 4;
const CELL = (2 * RADIUS) / CELLS;
const MOST_STONES = 100;
/** Targets within this many pixels count for the choice of the place: they will soon be under the stones. */
const CROWD = 350;
/** Seconds until the first stone falls. */
const FIRST_DELAY = 0.5;

const GLOW = 0xff6a3c;
/** Seconds from the message with the win until the last stones have fallen. */
const REST = 2.3;

/** A meteor shower. The client of the player who has won it picks the place, and the server starts it on all clients. */
export class LiuXingYuLayer extends SeatGame {
  /** The parent of the stones, in the middle of the area. */
  areaNode!: Node;

  protected begin() {
    this.pause({ reason: '流星雨砸落过程中，无法移动飞机' });
    this.mark();
    this.receive('MeteorStatus', (shower) => shower.status && this.strike(shower));
    this.receive('MeteorFinish', ({ score }) => this.scheduleOnce(() => this.finish(score), REST));
    if (!this.isOwn || this.hasBegun) return;
    const { x, y } = this.choosePlace();
    this.ask(() => FishInfo.sendMeteorStart(x, y));
  }

  /** Returns the place with the most targets, or a random one of several. */
  private choosePlace() {
    const { fishData } = this.room;
    const crowd = (place: Point) =>
      fishData.filter(({ x, y }) => Math.hypot(x - place.x, y - place.y) < CROWD).length + random();
    const places = centres().map((place) => ({ place, crowd: crowd(place) }));
    return places.reduce((best, next) => (next.crowd > best.crowd ? next : best)).place;
  }

  private strike({ posX, posY, lastTime, stoneNum }: Received<typeof CMD_FISH.METEOR_STATUS>) {
    const { width, height } = view;
    const place = {
      x: clamp(posX, RADIUS - width / 2, width / 2 - RADIUS),
      y: clamp(posY, RADIUS - height / 2, height / 2 - RADIUS),
    };
    this.light(GLOW, () => place);
    this.markGround(place);
    this.areaNode.setPosition(place.x, place.y);
    this.lanuchStone(lastTime, stoneNum);
  }

  /** Lights the ground below the targets, and shows the place with a shaft of light until the first stone falls. */
  private markGround({ x, y }: Point) {
    const ring = on(new Skeleton('eff_planes/plane_0113'), { scale: 0.92 });
    ring.setAnimation(0, 'yunshi01_hd', true);
    const shaft = sprite('fishing/light/column', { y: 440, color: 0xffb08a }, { additive: true }).node;
    const ground = this.put(node({ x, y, opacity: 0 }, shaft, ring), this.room.bottomLayer);
    ground.runAction(to(0.3, { opacity: this.isOwn ? 255 : 120 }));
    shaft.runAction(sequence(to(1.2, { scaleX: 0.6 }), to(0.5, { opacity: 0 }), remove()));
  }

  /** Spreads the stones evenly over the area and the time. */
  lanuchStone(seconds: number, stoneNum: number) {
    const count = Math.min(stoneNum, MOST_STONES);
    // All cells get equally many stones, in random order.
    const order = Array.from({ length: count }, (_, index) => ({ cell: index % CELLS ** 2, at: random() }));
    order.sort((one, other) => one.at - other.at);
    for (const [index, { cell }] of order.entries()) {
      const stone = new LiuXingYuStone({
        isOwn: this.isOwn,
        onImpact: () => this.shake(0.35),
        report: (ids) => FishInfo.sendMeteorCatchPlane(this.chairID, ids),
      });
      const x = (cell % CELLS) + 0.5;
      const y = Math.floor(cell / CELLS) + 0.5;
      this.areaNode.addChild(stone.setPosition(x * CELL - RADIUS, RADIUS - y * CELL));
      stone.dealStoneLife((index * seconds) / count || FIRST_DELAY);
    }
  }

  private finish(won: number) {
    if (this.isOwn) this.room.banners.celebrate(won, 'eff_planes/plane_0113', 'fly');
    this.end();
  }
}
