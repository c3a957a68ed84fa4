/*
 * Builds the auto-fire button and the column of skill cards above it. The builders also store the
 * nodes they make in the `AutoFire`, `SkillCards` and `SkillCard` objects they are given, so that
 * these can reach them later. Both parts stand at the same corner, and the cards' heights count
 * from there.
 */
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { clickable, drawing, label, node, sprite } from '~/common/widget/kit';
import { TEXT, tipSteps } from '~/common/widget/look';
import { by, forever } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { fromBottom } from '~/engine/view';
import { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { AutoFire } from './AutoFire';
import { countdownRing } from './Countdown';
import type { SkillCard } from './SkillCard';
import type { SkillCards } from './SkillCards';

const LOOKS: Record<number, [picture: string, caption: string]> = {
  [GOODS_TYPE_LOCK]: ['lock', '锁定'],
  [GOODS_TYPE_WILD]: ['berserk', '狂暴'],
  [GOODS_TYPE_SCATTER]: ['scatter', '散射'],
};
const APART = 150;
const SIZE = 0.9;

const caption = (text: string) => label(text, TEXT.icon, { y: -52 });
/** A hint to the left of the buttons. */
const bubble = (y: number, words: Label) => drawing(330, 64, tipSteps(330, 64), { x: -240, y }, words).node;

/** Turns around a button whose skill is used automatically. */
function runningRing(): Node {
  const ring = sprite('feiji/game/skill/running', { scale: SIZE }).node;
  // `by` adds to the current angle, so each full turn starts where the last one ended, without a
  // jump.
  ring.runAction(forever(by(1.2, { angle: -360 })));
  return ring;
}

function cardButton(card: SkillCard, place: { y: number }): Node {
  // A card without an entry in `LOOKS` throws here, so a new kind of card needs its picture and
  // caption first.
  const [picture, text] = LOOKS[card.goodsID]!;
  card.autoIcon = runningRing();
  card.lockSp = sprite('feiji/game/skill/locked', { scale: SIZE }).node;
  card.countdown = countdownRing(46, { scale: SIZE });
  // Later children cover earlier ones: the turning ring lies behind the picture, the countdown and
  // the lock in front of it.
  const button = node(
    { width: 130, height: 140, ...place },
    card.autoIcon,
    sprite(`feiji/game/skill/${picture}`, { scale: SIZE }),
    card.countdown,
    card.lockSp,
    caption(text),
  );
  // Only so that it looks pressed. `SkillCard` handles the touches.
  button.addComponent(new Button());
  button.addComponent(card);
  return button;
}

/** The place of the auto-fire button, above the right end of the own bar. The cards stand above it. */
const corner = () => ({ x: 460, y: fromBottom(230) });

export function autoButton(self: AutoFire): Node {
  self.runningNode = runningRing();
  self.autoLabel = label('', TEXT.icon);
  self.autoSp = bubble(16, self.autoLabel);
  // Stored because `RoomGuide` points at this node. It hides `autoSp` first, which takes the label
  // inside along.
  self.game_autoBtn = node(
    { width: 130, height: 140, ...corner() },
    self.runningNode,
    sprite('feiji/game/skill/auto', { scale: SIZE }),
    caption('自动'),
    self.autoSp,
  );
  return clickable(self.game_autoBtn, () => self.onClick());
}

export function skillArea(self: SkillCards): Node {
  self.prop_click_tips = bubble(2 * APART, label('长按可自动使用道具', TEXT.icon));
  // With three cards the heights are 450, 300 and 150, which leaves 0 to the auto-fire button. The
  // hint at 300 is then beside the middle card.
  return node(
    { name: 'skills', ...corner() },
    ...self.cards.map((card, index) => cardButton(card, { y: (self.cards.length - index) * APART })),
    self.prop_click_tips,
  );
}
