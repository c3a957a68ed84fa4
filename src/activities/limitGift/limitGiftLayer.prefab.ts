/*
 * Lays out the gift popup and joins it to limitGiftLayer. The layout creates the labels and the
 * item container and stores them in the layer's fields, since the class itself only writes into
 * them. The callback given to prefab then fills the popup with a sample pack through initData.
 */
import { prefab } from '~/common/ui/prefab';
import { column, drawing, label, node, packPopup, payButton, picture, pill, row, sky } from '~/common/widget/kit';
import { money, plate, TEXT } from '~/common/widget/look';
import type { Label } from '~/engine/widgets/label';
import { limitGiftLayer } from './limitGiftLayer';

/** Two digits of the time left. */
const digits = (text: Label) =>
  drawing(84, 60, plate(84, 60, 'red', { r: 14, drop: 0, line: 4, gloss: false }), {}, text);

/**
 * Has to set the fields that initData and countDown write to; one left out would be undefined
 * there.
 */
const layout = (self: limitGiftLayer) => {
  const words = { ...TEXT.body, size: 34 };
  // The zeros stand until start runs the first countdown.
  self.m_hourLabel = label('00', money(44));
  self.m_minLabel = label('00', money(44));
  self.m_secLabel = label('00', money(44));
  self.m_goldCountLabel = label('', { ...money(58), fit: 400 });
  self.m_itemParent = node({ width: 824, height: 226 });
  self.m_oriPriceLabel = label('', { ...TEXT.oldPrice, size: 42 });
  // The price is written on the button itself, so the button's own label becomes m_priceLabel.
  const pay = payButton('', () => self.onbtnBuyClick(), 632);
  self.m_priceLabel = pay.label;
  return packPopup(
    { title: '限时礼包', hero: 'limit-gift', close: () => self.onClickClose() },
    pill(
      662,
      80,
      {},
      row(
        { gap: 10 },
        label('活动倒计时：', words),
        digits(self.m_hourLabel),
        label('时', words),
        digits(self.m_minLabel),
        label('分', words),
        digits(self.m_secLabel),
        label('秒', words),
      ),
    ),
    sky('red', {}, picture('hall/shop/gold6', 310, 270, { x: -180 }), node({ x: 190 }, self.m_goldCountLabel)),
    self.m_itemParent,
    column({ gap: 16 }, self.m_oriPriceLabel, pay),
  );
};

export default prefab(limitGiftLayer, layout, (popup) =>
  popup.initData({
    id: 151,
    name: '限时礼包',
    price: 12,
    oldPrice: 68,
    gold: 2_400_000,
    gift: 120,
    availableTimes: 1,
    itemList: [
      { goodsID: 1201, goodsCount: 10 },
      { goodsID: 1202, goodsCount: 5 },
      { goodsID: 1203, goodsCount: 5 },
    ],
  }),
);
