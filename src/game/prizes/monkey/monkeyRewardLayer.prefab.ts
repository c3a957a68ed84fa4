import { prefab } from '~/common/ui/prefab';
import { winPrompt } from '../../effects/WinPrompt';
import { monkeyRewardLayer } from './monkeyRewardLayer';

export default prefab(monkeyRewardLayer, winPrompt, function* (prompt) {
  prompt.initData(400_000);
  yield 1.4;
  yield '';
});
