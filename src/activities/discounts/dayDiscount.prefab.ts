/*
 * Builds the popup of the daily packs. `dayDiscount` gets an empty column and a function that
 * makes one row; it calls that for each pack and fills the row through `init`.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import { button, column, inside, label, node, packPopup, plated, scroll, sprite, WIDE } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import { dayDiscount } from './dayDiscount';
import { discountItem } from './discountItem';

const SKIES = ['blue', 'violet', 'red'];
const ROW = { width: inside(WIDE), height: 250 };
const GAP = 18;
const DISC = 138;

/**
 * The component comes first because the button's click needs it; it joins its node only when the
 * parts are ready.
 */
function item(index: number): discountItem {
  const made = new discountItem();
  made.price = label('', { ...money(56), fit: DISC - 20 });
  made.buyBtn = button('', 'gold', () => made.onClickBuy(), { size: 'large', width: 196 });
  const disc = plated(
    'red',
    { r: DISC / 2, drop: 6, gloss: false },
    { width: DISC, height: DISC, x: -393 },
    made.price,
  );
  const place = node({ x: 357 }, made.buyBtn);
  // The skies repeat, so the fourth row is blue again.
  return node(ROW, sprite(`hall/banner/${SKIES[index % SKIES.length]}`), disc, place).addComponent(made);
}

const layout = (self: dayDiscount) => {
  self.goodItems = item;
  self.content = column({ width: ROW.width, gap: GAP });
  // Three rows and the two gaps between them, 786 high, are visible; further packs scroll.
  return packPopup(
    { title: '每日特惠', width: WIDE, hero: 'day-discount', heroScale: 1.35, close: () => self.onClickClose() },
    scroll(ROW.width, 3 * ROW.height + 2 * GAP, self.content),
  );
};

export default prefab(dayDiscount, layout, function* () {
  yield 1;
  yield '';
  // Gives 0, 1, 1, ...: the first pack is sold out and the others can be bought.
  const list = PayInfo.dayDiscount!.list.map((pack, index) => ({ ...pack, availableTimes: Math.min(index, 1) }));
  PayInfo.setDayDiscount({ list });
  yield 0.1;
  yield 'sold';
});
