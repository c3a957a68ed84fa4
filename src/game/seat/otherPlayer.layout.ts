/*
 * Lays out another player's seat box with head, VIP level, name and coins, and stores the changing
 * parts on the seat.
 */
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import { label, node, sprite } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import { CoinCount } from './CoinCount';
import { otherPlayer } from './otherPlayer';

export default prefab(otherPlayer, (self) => {
  const coins = label('0', { ...money(26), fit: 92 }, { x: 62, y: -18 });
  // The field holds the counter, not the label. The counter looks up the Label on its own node, so
  // it must be added to this one.
  self.m_coin_label = coins.node.addComponent(new CoinCount(FormatNumToString));
  self.otherNameLabel = label('', { ...TEXT.icon, size: 24, fit: 140 }, { x: 46, y: 27 });
  self.headIcon = sprite('', { x: -73, y: 4, width: 64, height: 64 }, { stretch: true });
  self.vipLevelSp = sprite('', { x: -98, y: -22, scale: 0.6 });
  return node({}, sprite('feiji/game/seat/box'), self.headIcon, self.vipLevelSp, self.otherNameLabel, coins);
});
