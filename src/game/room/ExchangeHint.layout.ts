/*
 * Builds the bubble and stores its row and labels in the given feature, which fills in the texts
 * and shows it later.
 */
import { label, row } from '~/common/widget/kit';
import { money, TEXT, tipSteps } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { fromBottom, view } from '~/engine/view';
import type { ExchangeHint } from './ExchangeHint';

const RIGHT = view.width / 2;

/** A bubble that points at the own seat's exchange button. */
export function exchangeHint(self: ExchangeHint): Node {
  self.exchangehongbaoLabel = label('', money(26));
  self.exchangeTipsLabel = label('', { ...TEXT.caption, size: 24 });
  // With `anchorX` 1 the right edge stays put, and longer texts widen the bubble leftwards.
  self.exchangeTips = row(
    { x: RIGHT - 150, y: fromBottom(176), anchorX: 1, gap: 8, padding: [16, 6, 16, 6], face: tipSteps },
    self.exchangehongbaoLabel,
    self.exchangeTipsLabel,
  );
  return self.exchangeTips;
}
