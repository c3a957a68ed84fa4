/*
 * Builds the button of a skin skill from its `kind` and hands the changing parts to the SkinSkill
 * as fields. They start without content: the energy ring has no strokes and the percentage no
 * text, so the skill has to fill them in. A click goes to its `onClickFire`.
 */
import { ClickButton, drawing, label, node, pill, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { by, forever } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { fromBottom } from '~/engine/view';
import { countdownRing } from '../fire/Countdown';
import { RING, ring, stepsOf } from '../fire/ring';
import type { SkinSkill } from './SkinSkill';

const X = -448;
const SIZE = 0.9;

/** A round button at the left edge. A ring around it shows the energy. */
export function skinSkillButton(self: SkinSkill): Node {
  // The buttons share one x, so `raised` must keep them apart: 730 and 514 leave 216 pixels for a
  // height of 150.
  const { picture, caption, color, raised } = self.kind;
  self.glow = sprite('fishing/hongbao/bar/glow', { color }, { additive: true }).node;
  self.glow.runAction(forever(by(10, { angle: -360 })));
  self.icon = sprite(`feiji/game/skill/${picture}`, { scale: SIZE });
  self.eneryProgressBar = drawing(RING, RING, []);
  self.coldDown = countdownRing(50);
  self.lock = sprite('feiji/game/skill/locked', { scale: SIZE }).node;
  self.energyLabel = node({ x: 44, y: 50 });
  self.energyPercentLabel = label('', { ...TEXT.reward, size: 26, outline: undefined });
  // Later children cover earlier ones. The full dark ring lies under the energy ring and shows
  // through where energy is still lacking.
  const button = node(
    { name: picture, width: 140, height: 150, x: X, y: fromBottom(raised) },
    self.glow,
    drawing(RING, RING, ring(stepsOf(1), [15, '#0B1040'])),
    self.icon,
    self.eneryProgressBar,
    self.coldDown,
    self.lock,
    label(caption, TEXT.icon, { y: -56 }),
    self.energyLabel,
    pill(84, 36, { y: -94 }, self.energyPercentLabel),
  );
  self.skillBtn = button.addComponent(new ClickButton(() => self.onClickFire()));
  return button;
}
