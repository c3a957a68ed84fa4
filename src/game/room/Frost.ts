import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { performWithDelay } from '~/common/widget/nodeTimers';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { RoomFeature } from './RoomFeature';

const SECONDS = 10;
/** Scale of the ice, so that no gap shows when a big kill shakes it. */
const SIZE = 1.05;

/** Freezes the whole sky when a freeze bomb is caught. */
export class Frost extends RoomFeature {
  /** Above the targets, below everything that the player reads. */
  frostLayer!: Node;
  private overlay?: Node;

  /** While this is true, no new target flies in. */
  get isFrozen() {
    return this.overlay?.isValid ?? false;
  }

  override onLoad() {
    // After a lost connection the sky begins anew.
    this.bind(FishInfo, 'gameConfig', () => this.overlay?.destroy());
  }

  /** Holds all targets for `SECONDS` from now, even if they are frozen already. */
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
