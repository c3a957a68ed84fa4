/*
 * Builds the reward popup for claiming in a row. Its extra button leads to onClickContinue, which
 * starts the next claim and then removes the popup.
 */
import { rewardPopup } from '~/common/goods/rewardPopup';
import { prefab } from '~/common/ui/prefab';
import { button } from '~/common/widget/kit';
import { noticeGetRewardLayer } from './noticeGetRewardLayer';

export default prefab(
  noticeGetRewardLayer,
  (self) =>
    rewardPopup(
      self,
      () => self.btnCloseClick(),
      button('继续', 'green', () => self.onClickContinue(), { size: 'large', width: 316 }),
    ),
  (layer) => layer.setData([{ goodsID: 1001, goodsCount: 50000 }]),
);
