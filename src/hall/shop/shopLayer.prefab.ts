/*
 * Builds the shop: three tabs above one scrolling grid that they share, with the player's
 * currencies on top. The tabs only report taps to the screen, which has to fill the grid.
 */
import { prefab } from '~/common/tool/prefab';
import { grid, label, popup, row, scroll, tab, well } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { currencyLayer } from './currencyLayer';
import { shopLayer } from './shopLayer';

const LIST = { width: 952, height: 1148 };

export default prefab(shopLayer, (self) => {
  // Three tabs of 302 and two gaps of 14 make 934, which fits the list's width of 952.
  self.buttons = [
    tab('金 币', { width: 302, click: onClick(self, 'onClickZidan') }),
    tab('钻 石', { width: 302, click: onClick(self, 'onClickZuanshi') }),
    tab('道 具', { width: 302, click: onClick(self, 'onClickDaoju') }),
  ];
  self.m_layout = grid({ width: LIST.width, columns: 2, gap: 20, padding: 18 });
  self.m_vipTipLabel = label('', TEXT.body);
  return popup(
    { title: '商 城', width: 1008, close: onClick(self, 'onClickClose') },
    currencyLayer(),
    row({ gap: 14 }, ...self.buttons),
    well(LIST.width, LIST.height, {}, scroll(LIST.width, LIST.height, self.m_layout)),
    self.m_vipTipLabel,
    label('适度娱乐，理性消费', TEXT.caption),
  );
});
