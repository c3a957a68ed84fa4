/*
 * Lays out the reward popup with two ways to close by hand, both ending in the component's
 * `btnCloseClick`, beside the countdown that `setData` starts.
 */
import { prefab } from '../ui/prefab';
import { button, label } from '../widget/kit';
import { TEXT } from '../widget/look';
import { getRewardLayer } from './getRewardLayer';
import { rewardPopup } from './rewardPopup';

export default prefab(
  getRewardLayer,
  (self) => {
    const close = () => self.btnCloseClick();
    // Starts empty and must be assigned before `setData` runs, because its countdown writes the
    // remaining seconds into this label.
    self.m_timeLabel = label('', TEXT.caption);
    return rewardPopup(self, close, button('收下奖励', 'gold', close, { size: 'large', width: 316 }), self.m_timeLabel);
  },
  (layer) =>
    layer.setData([
      { goodsID: 1001, goodsCount: 50000 },
      { goodsID: 1002, goodsCount: 100 },
      { goodsID: 1202, goodsCount: 3 },
    ]),
);
