import { prefab } from '~/common/tool/prefab';
import { button, column, label, popup, rich } from '~/common/widget/kit';
import { TEXT, wellSteps } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { qianghuashiTip } from './qianghuashiTip';

export default prefab(
  qianghuashiTip,
  (self) => {
    self.needStrong = rich('', TEXT.body);
    self.useZhuanshi = rich('', TEXT.body);
    self.btnBuy = button('购买', 'gold', onClick(self, 'onClickBuy'), { width: 310 });
    return popup(
      { title: '温馨提示', close: onClick(self, 'onClickClose') },
      column(
        { width: 844, padding: 32, gap: 16, face: wellSteps },
        self.needStrong,
        self.useZhuanshi,
        label('（1强化石=10钻石）', TEXT.caption),
      ),
      self.btnBuy,
    );
  },
  (tip) => tip.init(43, 10, { itemId: 1, num: 43 }),
);
