/*
 * Builds the page with one card for each entry of DISCOUNTS, laid out in two columns. A card's
 * index is also its place in the pay items, so the faces must be pushed in this order: buyGift
 * fills them by position and looks up the tapped pack in the same way. The component joins the
 * page when its faces are complete.
 */
import { GOODS_TYPE_ANY_WORD } from '~/common/define/goods';
import { button, column, grid, picture } from '~/common/widget/kit';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { packCard } from '../packCard';
import { buyGift, type PackFace } from './buyGift';
import { Hint } from './Hint';
import { PAGE } from './pageSize';
import { randomWords } from './words';

const LOOK = { height: 522, gift: 216 };
const DISCOUNTS = ['八折', '七折', '五折', '二折'];

function pack(self: buyGift, discount: string, index: number): Node {
  const face: PackFace = {
    goods: column({ gap: 12 }),
    button: button('', 'gold', () => self.onClickBuy(index), { size: 'large', width: 320 }),
    words: 0,
  };
  self.packs.push(face);
  const made = packCard(index, discount, [face.goods, face.button], LOOK);
  const { node: zi } = picture(`hall/goods/${GOODS_TYPE_ANY_WORD}`, 112, 112, {
    name: 'zi',
    x: made.width / 2 - 76,
    y: made.height / 2 - 72,
    floats: true,
  });
  // Reads the count when the hint is asked for, since it is 0 until showPack fills in the offer.
  zi.addComponent(new Hint(() => randomWords(face.words)));
  made.addChild(zi);
  return made;
}

export function buyPage(hub: Component): Node {
  const self = new buyGift(hub);
  const packs = DISCOUNTS.map((discount, index) => pack(self, discount, index));
  const page = column(
    { ...PAGE, pack: 'start' },
    grid({ width: PAGE.width, columns: 2, gap: 16, rowGap: 24 }, ...packs),
  );
  page.addComponent(self);
  return page;
}
