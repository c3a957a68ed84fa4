/*
 * Creates both skeletons of the win prompt on the same spot and hands them to the shared prompt
 * layout; initData later activates just one of them. The generator plays a sample laser win.
 */
import { prefab } from '~/common/ui/prefab';
import { on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { winPrompt } from '../../effects/WinPrompt';
import { SupplyRewardPrompt } from './SupplyRewardPrompt';
import { SKILL_MODE } from './supplies';

export default prefab(
  SupplyRewardPrompt,
  (self) => {
    self.coinSkeleton = on(new Skeleton('fishing/reward/coins'), { y: 160 });
    self.redbagSkeleton = on(new Skeleton('fishing/reward/envelopes'), { y: 160 });
    return winPrompt(self, self.coinSkeleton, self.redbagSkeleton);
  },
  function* (prompt) {
    prompt.initData(SKILL_MODE.LASER, 186_400);
    yield 1.4;
    yield '';
  },
);
