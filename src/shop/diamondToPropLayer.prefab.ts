/*
 * Builds the popup that sells props for diamonds and hands its labels and buttons to the layer,
 * which fills and updates them. The chooser's callbacks lead to the layer's click methods, while
 * its number and its two step buttons become fields, so that the layer can write the count and
 * switch the steps off. The last function fills the popup from the hall's list of items.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GEM } from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import { button, chooser, label, picture, popup, row, wellOf } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import type { Label } from '~/engine/widgets/label';
import { diamondToPropLayer } from './diamondToPropLayer';

const diamonds = (caption: string, count: Label) =>
  row({ gap: 12 }, label(caption, TEXT.caption), picture(`hall/goods/${GOODS_TYPE_GEM}`, 48), count);

export default prefab(
  diamondToPropLayer,
  (self) => {
    self.itemParent = row({ gap: 24 });
    self.m_infoLabel = label('', TEXT.body);
    const count = chooser({
      least: () => self.onClickMin(),
      less: () => self.onClickAdd(-1),
      more: () => self.onClickAdd(1),
      most: () => self.onClickMax(),
    });
    self.m_num_label = count.number;
    self.m_minus_btn = count.less;
    self.m_add_btn = count.more;
    self.m_all_num = label(0, money(40));
    self.m_need_num = label(0, money(40));
    self.m_buy_btn = button('购买', 'gold', () => self.onClickBuy(), { size: 'large', width: 316 });
    return popup(
      { title: '购买道具', close: () => self.onClickClose() },
      wellOf(
        {},
        self.itemParent,
        self.m_infoLabel,
        count,
        row({ gap: 64 }, diamonds('总价', self.m_all_num), diamonds('拥有', self.m_need_num)),
      ),
      self.m_buy_btn,
    );
  },
  (popup) => {
    // Shows the last item of the list. The handler is bound before the request goes out, so the
    // answer finds it in place.
    popup.bind(PayInfo, 'orderItemList', ({ value }) => popup.setData(value.at(-1)!));
    PayInfo.sendPayOrderItemsRequest();
  },
);
