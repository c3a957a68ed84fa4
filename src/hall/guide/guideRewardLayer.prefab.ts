/*
 * Builds the reward popup of the tutorial and stores the parts that guideRewardLayer fills in
 * setData. The second function fills the popup with two sample goods.
 */
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { prefab } from '~/common/ui/prefab';
import { button, column, dim, inside, label, node, panel, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { view } from '~/engine/view';
import { guideRewardLayer } from './guideRewardLayer';

const WIDTH = 860;

export default prefab(
  guideRewardLayer,
  (self) => {
    self.layoutReward = wellOf({ width: inside(WIDTH), padding: [12, 32, 12, 32] });
    self.layoutHongbao = wellOf({ width: inside(WIDTH), padding: [12, 32, 12, 32] });
    // The heading and the envelopes share one node, so setData hides both with a single flag.
    self.hongbaoScrollview = column({ gap: 16 }, label('消耗子弹能获得以下礼品', TEXT.body), self.layoutHongbao);
    self.m_goBtn = button('去赢红包', 'gold', () => self.onClickGo(), { size: 'large', width: 360, name: 'close' });
    const body = panel({ title: '恭喜获得', width: WIDTH }, self.layoutReward, self.hongbaoScrollview, self.m_goBtn);
    return node({ width: view.width, height: view.height }, dim(), rays(), body);
  },
  (reward) => {
    GuideInfo.sendGuideInfo();
    const goodsList = [
      { goodsID: 1001, goodsCount: 10_000 },
      { goodsID: 1202, goodsCount: 3 },
    ];
    // The goods come after the spread and replace those of the first step. With the empty
    // callback, the button only closes the popup.
    reward.setData({ ...GuideInfo.guideInfo.list[0]!, goodsList }, () => {});
  },
);
