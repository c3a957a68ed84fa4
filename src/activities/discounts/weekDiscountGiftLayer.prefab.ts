/*
 * Builds the three cards of the weekly packs before any data is there. Each card leaves its
 * labels, its veil and its button area in `items`, where the popup fills them by index once the
 * packs arrive.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import { button, cell, column, label, packPopup, picture, row, sky, stamp, veil } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { weekDiscountGiftLayer } from './weekDiscountGiftLayer';

/**
 * Each sky makes one card, so this list also sets the number of packs. The index picks the coin
 * picture too, from gold4 to gold6.
 */
const SKIES = ['blue', 'violet', 'red'] as const;
const CARDS = [GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER];

function pack(self: weekDiscountGiftLayer, index: number): Node {
  // The count x0 remains for a skill card that the pack doesn't contain.
  const cells = CARDS.map((goodsID) => cell(`hall/goods/${goodsID}`, 'x0', 108));
  const buy = button('', 'gold', () => self.onClickBuy(index), { size: 'large', width: 216 });
  const gold = label('', { ...money(56), fit: 340 });
  const old_price = label('', TEXT.oldPrice);
  const made = sky(
    SKIES[index]!,
    {},
    picture(`hall/shop/gold${index + 4}`, 220, 220, { x: -285 }),
    column({ x: 0, gap: 10, align: 'start' }, gold, row({ gap: 6 }, ...cells)),
    column({ x: 280, gap: 14 }, old_price, buy),
  );
  const buyed = veil(made, stamp('已购买', { x: 280, scale: 1.1 }));
  made.addChild(buyed).active = false;
  // Keyed by the goods' id, so the order of the goods in a pack's item list doesn't matter.
  const counts = Object.fromEntries(CARDS.map((goodsID, at) => [goodsID, cells[at]!.label]));
  // The cards must be pushed in the order of their index: the popup pairs `items` with the
  // server's list by position, and the button buys by the same index.
  self.items.push({ price: buy.label, old_price, gold, counts, buyed, buy_click_area: buy.node.parent! });
  return made;
}

const layout = (self: weekDiscountGiftLayer) =>
  packPopup(
    { title: '每周特惠', hero: 'week-discount', heroScale: 1.15, close: () => self.onClickClose() },
    ...SKIES.map((_, index) => pack(self, index)),
  );

export default prefab(weekDiscountGiftLayer, layout, function* () {
  yield 1;
  yield '';
  // The first pack gets 0 and shows its veil; the others get 1.
  const list = PayInfo.weekDiscount!.list.map((pack, index) => ({ ...pack, availableTimes: Math.min(index, 1) }));
  PayInfo.setWeekDiscount({ ...PayInfo.weekDiscount!, list });
  yield 0.1;
  yield 'sold';
});
