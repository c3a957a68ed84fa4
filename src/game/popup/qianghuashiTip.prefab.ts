/*
 * Builds the offer to buy missing stones, with two empty texts that init fills. The sample call at
 * the end asks for 43 stones at 10 each, so the second text names 430 diamonds.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, rich, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { qianghuashiTip } from './qianghuashiTip';

export default prefab(
  qianghuashiTip,
  (self) => {
    self.needStrong = rich('', TEXT.body);
    self.useZhuanshi = rich('', TEXT.body);
    self.btnBuy = button('购买', 'gold', () => self.onClickBuy(), { width: 310 });
    return popup(
      { title: '温馨提示', close: () => self.onClickClose() },
      wellOf({ gap: 16 }, self.needStrong, self.useZhuanshi, label('（1强化石=10钻石）', TEXT.caption)),
      self.btnBuy,
    );
  },
  (tip) => tip.init(43, 10, { itemId: 1, num: 43 }),
);
