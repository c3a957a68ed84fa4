import { view } from '~/engine/view';
import { onClick } from '~/engine/widgets/button';
import { prefab } from '../ui/prefab';
import { button, column, dim, inside, label, node, panel, wellOf } from '../widget/kit';
import { TEXT } from '../widget/look';
import { rays } from '../widget/rays';
import { getRewardLayer } from './getRewardLayer';

const WIDTH = 860;

export default prefab(
  getRewardLayer,
  (self) => {
    const close = onClick(self, 'btnCloseClick');
    self.m_well = wellOf({ width: inside(WIDTH), padding: [12, 40, 12, 40] });
    self.m_bgNode = column(
      { gap: 60, y: -30 },
      panel({ title: '恭喜获得', width: WIDTH, close }, self.m_well),
      column(
        { gap: 32 },
        button('收下奖励', 'gold', close, { size: 'large', width: 316 }),
        label('5秒后自动关闭', TEXT.caption),
      ),
    );
    return node({ width: view.width, height: view.height }, dim(), rays(), self.m_bgNode);
  },
  (layer) =>
    layer.setData([
      { goodsID: 1001, goodsCount: 50000 },
      { goodsID: 1002, goodsCount: 100 },
      { goodsID: 1202, goodsCount: 3 },
    ]),
);
