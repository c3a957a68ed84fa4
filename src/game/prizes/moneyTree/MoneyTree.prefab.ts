/*
 * Builds the nodes of the own money tree and stores those that change later in the fields of
 * MoneyTree, whose methods show, move and fill them. Rays, board, time and combo start inactive;
 * beginHarvest turns them on when the server starts the harvest. The function at the end puts a
 * built tree into the middle of a harvest, with fixed sample values.
 */
import { prefab } from '~/common/ui/prefab';
import { closeButton, dim, label, node, on, pill, row, sprite } from '~/common/widget/kit';
import { TEXT, tipSteps } from '~/common/widget/look';
import { setWords } from '~/common/widget/motion';
import { rays } from '~/common/widget/rays';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { MoneyTree } from './MoneyTree';

/** White and pink for the player's taps. Only coins are gold. */
const combo = (size: number) => ({
  size,
  bold: true,
  color: 0xffffff,
  outline: { width: size > 60 ? 14 : 8, color: 0xb4208c },
  shadow: 3,
});

function build(self: MoneyTree): Node {
  self.shaft = sprite('fishing/light/column', { y: 500, scale: 1.9, opacity: 200 }, { additive: true }).node;
  self.rays = node({ y: 60, active: false }, rays(960));
  self.tree = on(new Skeleton('effs/money_tree/money_tree'));
  // MoneyTree listens for taps on this node, so its size decides where a tap reaches the tree.
  self.trunk = node({ y: -110, width: 800, height: 960 }, self.tree);
  // MoneyTree.pay lets the board beat and return to a scale of 1.14, and its coins fly to y -410.
  // Change scale or place here and there together.
  self.dashboard = on(new Skeleton('effs/money_tree/dashboard'), { y: -410, scale: 1.14, active: false });
  self.timeLabel = label('', { ...TEXT.body, size: 40 });
  const advice = label('连续点击摇钱树，摇落更多金币！', TEXT.body);
  const hint = row({ y: -104, padding: [32, 14, 32, 14], face: tipSteps }, advice);
  self.timeNode = node({ y: -572, active: false }, pill(430, 80, {}, self.timeLabel), hint);
  self.comboLabel = label(0, combo(120), { y: 20 });
  const words = label('连击', combo(52), { y: -72 });
  self.comboNode = node({ x: 366, y: 250, angle: -8, active: false }, self.comboLabel, words);
  // Empty at first: raiseNext adds the sums here and takes the order of the children as their age.
  self.lineArea = node({ y: 450 });
  const close = closeButton(() => self.onClickClose()).node.setPosition(410, 490);
  const dark = dim();
  dark.opacity = 228;
  const { width, height } = view;
  return node(
    { width, height },
    dark,
    self.shaft,
    self.rays,
    self.trunk,
    self.dashboard,
    self.timeNode,
    self.comboNode,
    self.lineArea,
    close,
  );
}

export default prefab(MoneyTree, build, (self) => {
  self.shaft.active = false;
  for (const shown of [self.rays, self.dashboard.node, self.comboNode, self.timeNode]) shown.active = true;
  self.tree.setAnimation(0, 'shake', true);
  self.dashboard.setAnimation(0, 'in', true);
  setWords(self.dashboard.part('gold'), 36_800);
  self.comboLabel.text = 42;
  self.timeLabel.text = '8 秒后自动结算';
});
