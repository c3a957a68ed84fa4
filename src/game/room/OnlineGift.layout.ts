/*
 * Builds the gift's button and hands its caption and red dot to `OnlineGift`, which updates both
 * in `show`.
 */
import { opens } from '~/common/ui/opens';
import { dotOf, iconButton } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import { fromTop, view } from '~/engine/view';
import { Label } from '~/engine/widgets/label';
import type { OnlineGift } from './OnlineGift';

const LEFT = -view.width / 2;

/** The button of the gift for staying at the table. */
export function giftButton(self: OnlineGift, caption: string): Node {
  const place = { x: LEFT + 66, y: fromTop(320), scale: 0.85 };
  const gift = iconButton('feiji/game/menu/online_gift', caption, opens('freeGift'), place);
  // The caption doubles as the countdown, so this relies on `iconButton` naming its child 'label'.
  self.freeGiftTimeLeft = gift.getChild('label')!.getComponent(Label)!;
  self.redPoint = dotOf(gift);
  return gift;
}
