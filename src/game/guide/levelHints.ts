/*
 * Builds the two hint bubbles and stores them in fields of the LevelUp component, through which
 * they can be switched on and off.
 */
import { label, node, row } from '~/common/widget/kit';
import { TEXT, tipSteps } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { fromBottom, view } from '~/engine/view';
import type { LevelUp } from './LevelUp';

/**
 * With anchorX 1 the position is that of the right edge: a value of 160 ends the bubble 160 units
 * before the view's right border.
 */
const hint = (words: string, right: number, y: number) =>
  row({ x: view.width / 2 - right, y, anchorX: 1, padding: [28, 12, 28, 12], face: tipSteps }, label(words, TEXT.icon));

/** Next to the skill cards, and below the upgrade panel. */
export function levelHints(self: LevelUp): Node {
  self.skillTipSp = hint('技能卡已解锁，点击试试吧', 160, fromBottom(530));
  self.huoliskillTipSp = hint('集齐强化石，火力自动升级', 20, 40);
  return node({}, self.skillTipSp, self.huoliskillTipSp);
}
