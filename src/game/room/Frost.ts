import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { Timer } from '~/engine/clock';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { RoomFeature } from './RoomFeature';

const SECONDS = 10;
/** Larger than the screen: no gap shows when a big kill shakes it. */
const SIZE = 1.05;

/** The freeze bomb holds the whole sky for a while, and nothing new flies in. */
export class Frost extends RoomFeature {
  /** Over the sky, under all that the players read. */
  frostLayer!: Node;
  private overlay: Node | null = null;
  private thaw?: Timer;

  override onLoad() {
    // A regained connection brings another sky.
    this.bind(FishInfo, 'gameConfig', () => this.end());
  }

  /** Again while it lasts: the full time from now. */
  freeze() {
    const { room } = this;
    this.end();
    for (const target of room.fishData) target.frozen(SECONDS);
    room._isFrozen = true;
    this.overlay = this.frostLayer.addChild(new Node('frost'));
    this.overlay.scale = SIZE;
    const ice = this.overlay.addComponent(new Skeleton('effs/eff_1_13_ani/eff_1_13_b'));
    ice.setAnimation(0, 'eff_1_13_b_ani1');
    ice.addAnimation(0, 'eff_1_13_b_ani2');
    this.thaw = this.scheduleOnce(() => this.end(), SECONDS);
  }

  private end() {
    this.thaw?.cancel();
    this.overlay?.destroy();
    this.room._isFrozen = false;
  }
}
