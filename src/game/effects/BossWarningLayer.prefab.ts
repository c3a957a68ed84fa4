/*
 * Builds the boss warning from an even darkness with two skeletons above it, and starts it with
 * the world boss.
 */
import { FishType } from '~/common/define/targets';
import { prefab } from '~/common/ui/prefab';
import { node, on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { BossWarningLayer } from './BossWarningLayer';
import { darkness } from './darkness';

const WARNING = 'effs/eff_1_8_ani/eff_1_8';

export default prefab(
  BossWarningLayer,
  (self) => {
    // Two instances of one skeleton, since `init` loops a clip on one while the other plays once.
    self.edge = on(new Skeleton(WARNING));
    self.band = on(new Skeleton(WARNING));
    const night: [number, number][] = [
      [0, 0.6],
      [1, 0.6],
    ];
    return node({}, darkness(16, night), self.edge, self.band);
  },
  function* (warning) {
    warning.init(FishType.FISH_WORLDBOSS);
    yield 1.5;
    yield '';
  },
);
