/*
 * Builds the reward panel at half size and gives its class the skeleton that initData fills with
 * the win and plays.
 */
import { prefab } from '~/common/ui/prefab';
import { node, on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { monkeyRewardLayer } from './monkeyRewardLayer';

export default prefab(
  monkeyRewardLayer,
  (self) => {
    self.skeleton = on(new Skeleton('effs/jiesuan'));
    return node({ y: 420, scale: 0.5 }, self.skeleton);
  },
  function* (panel) {
    panel.initData(400_000);
    yield 1.4;
    yield '';
  },
);
