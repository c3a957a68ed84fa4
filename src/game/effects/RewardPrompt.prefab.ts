/*
 * Builds the board with `winPrompt` and starts it with a win of 2,500,000 coins.
 */
import { prefab } from '~/common/ui/prefab';
import { RewardPrompt } from './RewardPrompt';
import { winPrompt } from './WinPrompt';

export default prefab(RewardPrompt, winPrompt, function* (prompt) {
  prompt.initData(2_500_000, 'hall/richerRankHD/anim/plane_0115', { x: 0, y: -20 }, 'fly');
  yield 1.4;
  yield '';
});
