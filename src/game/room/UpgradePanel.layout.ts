/*
 * Builds the nodes of the cannon's upgrade offer: an icon button and, beside it, a column with the
 * next level, its reward, the stones and two buttons. It stores the parts on the given
 * UpgradePanel, which later writes their texts and switches them on and off, so it must run before
 * the first refresh.
 */
import { button, column, iconButton, label, progress, row } from '~/common/widget/kit';
import { plate, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { UpgradePanel } from './UpgradePanel';

const RIGHT = view.width / 2;

/** The button of the cannon's upgrade, and the panel that it opens. */
export function upgradePanel(self: UpgradePanel): Node {
  self.nextGunText = label('', { ...TEXT.icon, size: 30 });
  self.fireRewardLabel = label('', TEXT.reward);
  const stones = progress(196);
  self.qianghuashiprogressBar = stones;
  // The bar brings its own label, so this text is not added to the column separately.
  self.currOwnQhsText = stones.label;
  self.upgradeMoreInfo = column(
    { gap: 14, padding: 20, anchorX: 1, face: (w, h) => plate(w, h, 'panel', { r: 28, gloss: false }) },
    self.nextGunText,
    row({ gap: 8 }, label('奖励', TEXT.caption), self.fireRewardLabel),
    self.qianghuashiprogressBar,
    button('补齐', 'gold', () => self.btnClickQianghuashi(), { size: 'small', width: 196 }),
    button('火力礼包', 'green', () => self.btnClickUpgradeShop(), { size: 'small', width: 196 }),
  );
  self.btn_zhisheng = iconButton('feiji/game/menu/upgrade', '火力升级', () => self.btnClickUpgradeLevel());
  return row({ x: RIGHT - 12, y: 330, anchorX: 1, gap: 8 }, self.btn_zhisheng, self.upgradeMoreInfo);
}
