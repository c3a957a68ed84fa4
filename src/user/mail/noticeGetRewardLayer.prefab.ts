import { rewardPopup } from '~/common/goods/rewardPopup';
import { prefab } from '~/common/ui/prefab';
import { button } from '~/common/widget/kit';
import { onClick } from '~/engine/widgets/button';
import { noticeGetRewardLayer } from './noticeGetRewardLayer';

export default prefab(
  noticeGetRewardLayer,
  (self) =>
    rewardPopup(
      self,
      onClick(self, 'btnCloseClick'),
      button('继续', 'green', onClick(self, 'onClickContinue'), { size: 'large', width: 316 }),
    ),
  (layer) => layer.setData([{ goodsID: 1001, goodsCount: 50000 }]),
);
