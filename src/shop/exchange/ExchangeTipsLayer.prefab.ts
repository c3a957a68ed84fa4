/*
 * Builds the reminder shown after an exchange: a line about today's remaining exchanges on top,
 * and below it the offer of the next VIP level beside that level's badge. The layer's showUI fills
 * in the texts, the badge and the tile. The last function shows the popup with and without a next
 * offer.
 */
import { prefab } from '~/common/ui/prefab';
import { buildPrefab } from '~/common/ui/screens';
import { button, column, halo, node, picture, popup, rich, row, sprite, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { ExchangeTipsLayer } from './ExchangeTipsLayer';
import { offerOf, screenAt } from './samples';

export default prefab(
  ExchangeTipsLayer,
  (self) => {
    self.m_curLabel = rich('', { ...TEXT.line, size: 38, lineHeight: 64 });
    self.m_nextLabel = rich('', { ...TEXT.line, size: 40, lineHeight: 58, align: 'center' });
    self.m_nextLevel = sprite('', { width: 200, height: 200 }, { stretch: true });
    self.m_tile = buildPrefab('exchangeItem')!;
    const buy = button('去充值', 'green', () => self.onCLickBuy(), { size: 'price', width: 260 });
    const ok = button('知道了', 'blue', () => self.onClickClose(), { width: 280, name: 'close' });
    // The halo and the badge share a node, so hiding that one node hides both.
    const level = node({ width: 280, height: 200 }, halo(300, 300, '#FFC62A'), self.m_nextLevel);
    // The two buttons aren't in this list, so they stay when there is no next offer.
    self.m_nextNodes = [self.m_tile.node, level, self.m_nextLabel.node];
    // The button lies over the price of the tile.
    const offer = column({ gap: -91, padding: [0, 0, 0, 21] }, self.m_tile, buy);
    return popup(
      { title: '提 示' },
      wellOf({ padding: 30 }, row({ gap: 32 }, picture('hall/exchangeNew/icon_1', 140), self.m_curLabel)),
      // Aligns the two buttons.
      row({ gap: 80, align: 'end' }, offer, column({ gap: 14, padding: [0, 0, 0, 12] }, level, self.m_nextLabel, ok)),
    );
  },
  function* (popup) {
    const screen = screenAt(popup.node);
    const current = offerOf({ nameStr: '2元' });
    popup.showUI(screen, current, offerOf({ nameStr: '50元', price: 5000, vipLowest: 6 }));
    yield '';
    popup.showUI(screen, current);
    yield 'last';
  },
);
