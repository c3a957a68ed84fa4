/*
 * Builds the dialog for a player who is short of diamonds, with a button to buy and one for more
 * offers.
 */
import { prefab } from '~/common/tool/prefab';
import { button, label, popup, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { diamondLessLayer } from './diamondLessLayer';

export default prefab(diamondLessLayer, (self) => {
  const buy = button('', 'gold', onClick(self, 'onClickBuy'), { size: 'large', width: 380 });
  // The button makes its label itself, so it is fetched by the child's name. Without a child
  // called label, building the dialog throws.
  self.m_buy_num_label = buy.node.getChild('label')!.getComponent(Label)!;
  self.m_info_label = label('', TEXT.body);
  return popup(
    { title: '钻石不足', close: onClick(self, 'onClickClose') },
    wellOf({}, self.m_info_label),
    row({ gap: 32 }, button('更多', 'blue', onClick(self, 'onClickMore'), { size: 'large' }), buy),
  );
});
