import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { performWithDelay } from '~/common/widget/nodeTimers';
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
  private overlay?: Node;

  /** As long as the ice is there, no new target flies in. */
  get isFrozen() {
    return this.overlay?.isValid ?? false;
  }

  override onLoad() {
    // A regained connection brings another sky.
    this.bind(FishInfo, 'gameConfig', () => this.overlay?.destroy());
  }

  /** Again while it lasts: the full time from now. */
  freeze() {
    for (const target of this.room.fishData) target.frozen(SECONDS);
    this.overlay?.destroy();
    const overlay = this.frostLayer.addChild(new Node('frost'));
    this.overlay = overlay;
    overlay.scale = SIZE;
    const ice = overlay.addComponent(new Skeleton('effs/eff_1_13_ani/eff_1_13_b'));
    ice.setAnimation(0, 'eff_1_13_b_ani1');
    ice.addAnimation(0, 'eff_1_13_b_ani2');
    // Time asleep counts for the ice, as it does for the frozen targets.
    performWithDelay(overlay, () => overlay.destroy(), SECONDS);
  }
}
