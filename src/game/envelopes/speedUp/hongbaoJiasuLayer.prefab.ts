/*
 * Lays out the popup that sells the speed-up pack: what each envelope saves and the VIP level on
 * top, the goods below, then the button that buys. Texts, badge and goods that depend on the offer
 * start empty and are kept in the popup's fields, where its `refreshUI` fills them in.
 */
import { prefab } from '~/common/ui/prefab';
import { column, divider, label, node, packPopup, payButton, row, sky, sprite } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import { hongbaoJiasuLayer } from './hongbaoJiasuLayer';

const WIDTH = 824;

export default prefab(
  hongbaoJiasuLayer,
  (self) => {
    self.lijianLabel = label('', { ...money(150), fit: 260 });
    self.vipLabel = label('', { ...TEXT.line, size: 40, lineHeight: 52, align: 'center' });
    self.vipBadge = sprite('', { scale: 1.4 });
    self.goods = node({ width: WIDTH, height: 226 });
    // The price is part of the button's text, so the button's own label is kept for `refreshUI` to
    // write.
    const pay = payButton('', () => self.onclickBuy(), 610);
    self.priceLabel = pay.label;
    return packPopup(
      { title: '红包加速', hero: 'speed-up', close: () => self.onClickClose() },
      sky(
        'red',
        {},
        column(
          { x: -190, gap: -12 },
          label('每个红包立减', { ...TEXT.line, size: 42 }),
          row({ gap: 10 }, self.lijianLabel, label('炮', { ...TEXT.line, size: 60 })),
        ),
        label('+', { ...TEXT.line, size: 100 }, { x: 30 }),
        node({ x: 226, y: 54 }, self.vipBadge),
        node({ x: 226, y: -98 }, self.vipLabel),
      ),
      divider('加速立得', WIDTH),
      self.goods,
      pay,
    );
  },
  function* () {
    yield 0.5;
    yield '';
  },
);
