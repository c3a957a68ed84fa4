/*
 * Builds the boss warning from two skeletons of the same animation, one for the red background and
 * one for the banner, and previews it with the world boss.
 */
import { FishType } from '~/common/define/targets';
import { prefab } from '~/common/ui/prefab';
import { node, on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { specialBossComing } from './specialBossComing';

const WARNING = 'effs/eff_1_8_ani/eff_1_8';

export default prefab(
  specialBossComing,
  (self) => {
    self.redSkeletonNode = on(new Skeleton(WARNING));
    self.skeletonNode = on(new Skeleton(WARNING));
    return node({}, self.redSkeletonNode, self.skeletonNode);
  },
  (warning) => warning.showWarning(FishType.FISH_WORLDBOSS, '???'),
);
