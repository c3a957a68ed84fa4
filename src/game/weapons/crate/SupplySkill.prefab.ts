/*
 * Builds the nodes of the crate weapon and assigns them to its fields, which its begin method
 * already uses. The dark background comes first, so that the slot machine and the tip are drawn
 * over it.
 */
import { prefab } from '~/common/ui/prefab';
import { drawing, label, node, on } from '~/common/widget/kit';
import { TEXT, tipSteps } from '~/common/widget/look';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { darkness } from '../../effects/darkness';
import { SkillExplode } from './SkillExplode';

function build(self: SkillExplode) {
  self.tipLabel = label('', { ...TEXT.icon, size: 40 });
  // High enough not to cover the place that the player aims at.
  self.tip = drawing(560, 88, tipSteps(560, 88), { y: 600 }, self.tipLabel).node;
  const backdrop: [number, number][] = [
    [0, 0.8],
    [0.5, 0.6],
    [1, 0],
  ];
  self.slotBg = darkness(6, backdrop, { y: 260 });
  self.slotNode = on(new Skeleton('fishing/supplyCrate/slot'), { y: 260, scale: 1.3 });
  return node({ width: view.width, height: view.height }, self.slotBg, self.slotNode, self.tip);
}

export default prefab(SkillExplode, build, function* (skill) {
  skill.tip.active = false;
  // The clip's number is the weapon's mode. The reel rests from 1.5 seconds on, so at 1.7 weapon 1
  // is in the window.
  skill.slotNode.setAnimation(0, 'idle1');
  yield 1.7;
  yield '';
});
