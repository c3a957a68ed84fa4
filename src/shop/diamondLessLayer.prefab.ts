/*
 * Builds the popup that offers diamonds to a player who is short of them. The price and the
 * resulting total stay empty until `setData` gets an offer and the shop.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { diamondLessLayer } from './diamondLessLayer';
import shopLayerPrefab from './shopLayer.prefab';
import { GEMS } from './shopOffers';

export default prefab(
  diamondLessLayer,
  (self) => {
    const buy = button('', 'gold', () => self.onClickBuy(), { size: 'large', width: 380 });
    // `setData` writes the price into the button's own label.
    self.m_buy_num_label = buy.label;
    self.m_info_label = label('', TEXT.body);
    return popup(
      { title: '钻石不足', close: () => self.onClickClose() },
      wellOf({}, self.m_info_label),
      row(
        { gap: 32 },
        button('更多', 'blue', () => self.onClickMore(), { size: 'large' }),
        buy,
      ),
    );
  },
  function* (popup) {
    // `setData` reads the offer from the catalogue at once, so the list is requested first and
    // given a moment to arrive.
    PayInfo.sendPayOrderItemsRequest();
    yield 0.3;
    popup.setData(
      PayInfo.orderItemList.findIndex(({ goodsType }) => goodsType === GEMS),
      shopLayerPrefab.build(),
    );
    yield '';
  },
);
