/*
 * Builds the shop's popup: the player's currencies, three tabs over one shared list, and the VIP
 * line. The list and the line start empty and are filled by `shopLayer` when data arrives.
 */
import { currencyLayer } from '~/common/goods/currencyLayer';
import { prefab } from '~/common/ui/prefab';
import { grid, inside, label, popup, scrollWell, tab, tabbed, WIDE } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { shopLayer } from './shopLayer';

export default prefab(shopLayer, (self) => {
  // The order matters: the layer selects a tab by its goods type minus one, so diamonds, type 2,
  // must be second.
  self.buttons = [
    tab('金 币', () => self.onClickZidan(), 302),
    tab('钻 石', () => self.onClickZuanshi(), 302),
    tab('道 具', () => self.onClickDaoju(), 302),
  ];
  self.m_list = scrollWell(1148, grid({ width: inside(WIDE), columns: 2, gap: 20, padding: 18 }));
  self.m_vipTipLabel = label('', TEXT.body);
  return popup(
    { title: '商 城', width: WIDE, close: () => self.onClickClose() },
    currencyLayer(),
    tabbed(self.buttons, self.m_list),
    self.m_vipTipLabel,
    label('适度娱乐，理性消费', TEXT.caption),
  );
});
