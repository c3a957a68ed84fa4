/*
 * Lays out the reward popup and hands its parts to `getRewardLayer`, whose `setData` gives them
 * their final size and place. The last argument fills it with three sample rewards.
 */
import { prefab } from '~/common/tool/prefab';
import { button, closeButton, column, dim, drawing, label, node, ribbon } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { view } from '~/engine/view';
import { onClick } from '~/engine/widgets/button';
import { getRewardLayer } from './getRewardLayer';

const WIDTH = 860;

export default prefab(
  getRewardLayer,
  (self) => {
    const close = onClick(self, 'btnCloseClick');
    // Starts with height 0 and no drawing steps, since `showCells` sets both once it knows the
    // rows.
    self.m_well = drawing(WIDTH - 56, 0, []).node;
    // The caption is fixed text and has to agree with `STAYS`, which is 5.
    self.m_below = column(
      { gap: 30 },
      button('收下奖励', 'gold', close, { size: 'large', width: 316 }),
      label('5秒后自动关闭', TEXT.caption),
    );
    // `showCells` finds `ribbon` and `close` by name among this panel's children.
    self.m_bgNode = drawing(
      WIDTH,
      0,
      [],
      { name: 'panel' },
      self.m_well,
      ribbon('恭喜获得').node,
      closeButton(close, { x: WIDTH / 2 - 26, name: 'close' }),
      self.m_below,
    ).node;
    return node({ width: view.width, height: view.height }, dim(), rays(), self.m_bgNode);
  },
  (layer) =>
    layer.setData([
      { goodsID: 1001, goodsCount: 50000 },
      { goodsID: 1002, goodsCount: 100 },
      { goodsID: 1202, goodsCount: 3 },
    ]),
);
