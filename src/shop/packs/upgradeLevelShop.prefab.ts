/*
 * Builds the popup of the cannon upgrade: a badge with the new multiple, the coins, a line of
 * skill cards and the pay button. It hands the labels to `fireUpgradeShop`, which fills them once
 * the offer is known.
 */
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import { column, extras, label, node, packPopup, payButton, picture, sprite, worth } from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import type { Label } from '~/engine/widgets/label';
import { fireUpgradeShop } from './fireUpgradeShop';

const CARDS = [GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER];

export default prefab(
  fireUpgradeShop,
  (self) => {
    self.m_gun_level1 = label('', { ...money(66), fit: 240 });
    self.gold = label('', { ...money(92), fit: 380 });
    // Must run before `extras` below, which takes these same labels. A card that the offer lacks
    // stays at 'X0'.
    for (const id of CARDS) self.daoju[id] = label('X0', onEnamel(34, 'violet', 0xfff3b0));
    const badge = node(
      {},
      sprite('fishing/upgrade/badge', { scale: 1.5 }),
      column({ y: -10 }, label('立即升至', { ...TEXT.line, size: 40 }), self.m_gun_level1),
    );
    const pay = payButton('', () => self.onclickBuy());
    // The price is the pay button's own caption, so it stays blank until the offer arrives.
    self.m_price_text = pay.label;
    return packPopup(
      { title: '炮倍升级', hero: badge, close: () => self.onClickClose() },
      worth('blue', picture('hall/shop/gold6', 340, 270), label('金币', { ...TEXT.line, size: 44 }), self.gold),
      extras(...CARDS.map((id): [string, Label] => [`hall/goods/${id}`, self.daoju[id]!])),
      pay,
    );
  },
  function* () {
    yield 1;
    yield '';
  },
);
