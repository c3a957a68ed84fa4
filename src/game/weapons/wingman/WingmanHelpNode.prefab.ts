/*
 * Builds the wingmen's help popup: the skin between two planes, as far apart as in flight, on the
 * night background. The check box promises silence for today only.
 */
import { prefab } from '~/common/ui/prefab';
import { burst, sprite } from '~/common/widget/kit';
import { skillHelpPopup } from '../skillHelpPopup';
import { WingmanHelpNode } from './WingmanHelpNode';

export default prefab(WingmanHelpNode, (self) =>
  skillHelpPopup(self, {
    sky: 'night',
    heroes: [
      burst(620),
      ...[-198, 198].map((x) => sprite('fishing/wingman/plane', { x, y: 24 })),
      sprite('hall/skins/skin_5/skin', { y: -10, scale: 1.2 }),
    ],
    rules: [
      '使用玉兔传说皮肤发射子弹，即可为技能积攒能量',
      '能量槽满，点击技能按钮即可释放技能\n"双兔入怀"',
      '使用火力值越大，积攒的能量越多',
      '根据当前火力值大小，系统将自动计算可使用的技能数量',
      '技能最多累积999个',
    ],
    never: '今日不再弹出',
  }),
);
