/*
 * Builds the phoenix's help popup: an idle bird in front of a burst on the red background, five
 * rules below, and a check box whose text promises that the popup won't come back at all.
 */
import { prefab } from '~/common/ui/prefab';
import { burst, on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { skillHelpPopup } from '../skillHelpPopup';
import { PhoneixHelpNode } from './PhoneixHelpNode';

export default prefab(PhoneixHelpNode, (self) => {
  const bird = on(new Skeleton('fishing/phoenix'), { y: -20, scale: 0.62 });
  bird.setAnimation(0, 'idle', true);
  return skillHelpPopup(self, {
    sky: 'red',
    heroes: [burst(620), bird],
    rules: [
      '使用凤求凰皮肤发射子弹，即可为技能积攒能量',
      '能量槽满，点击技能按钮即可释放技能\n“凤凰于飞”',
      '使用火力值越大，积攒的能量越多',
      '根据当前火力值大小，系统将自动计算可使用的技能数量',
      '技能最多累积999个',
    ],
    never: '以后不再弹出',
  });
});
