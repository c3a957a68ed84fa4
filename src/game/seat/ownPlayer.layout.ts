import { prefab } from '~/common/ui/prefab';
import { ClickButton, clickable, drawing, label, node, on, sprite } from '~/common/widget/kit';
import { box, gradient, money, onEnamel, plate, TEXT, tipSteps } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import type { DrawStep } from '~/engine/widgets/drawing';
import { Skeleton } from '~/engine/widgets/skeleton';
import { CoinCount } from './CoinCount';
import { GainLines } from './GainLines';
import { ownPlayer } from './ownPlayer';

/** The name and the coins, on the left side of the own bar. */
function riches(self: ownPlayer): Node {
  const coins = label('0', { ...money(34), fit: 176 }, { x: -350, y: 40 });
  self.m_coin_label = coins.node.addComponent(new CoinCount(String));
  self.vipLevelSp = sprite('', { x: -470, y: 96, scale: 0.7 });
  self.m_name_label = label('', TEXT.icon, { x: -340, y: 92 });
  self.goldIcon = sprite('fishing/game/coin', { x: -474, y: 40, scale: 1.08 }).node;
  self.m_pochan = sprite('feiji/game/seat/pochan', { x: -474, y: 40, scale: 0.7 }).node;
  return node(
    {},
    self.vipLevelSp,
    self.m_name_label,
    self.goldIcon,
    self.m_pochan,
    coins,
    clickable(sprite('feiji/game/seat/plus', { x: -234, y: 40, width: 48, height: 48 }, { stretch: true }), () =>
      self.openShop(),
    ),
  );
}

/** Changes the multiple to the next lower or higher one. It is grey while there is no other one. */
function stepButton(self: ownPlayer, picture: string, x: number, step: 1 | -1): ClickButton {
  const icon = sprite(picture, { x, y: 74 });
  const made = icon.node.addComponent(new ClickButton(() => self.stepMultiple(step)));
  made.onInteractable = (isAble) => {
    icon.grey = !isAble;
  };
  return made;
}

/** The multiple of the own shots, in the middle. */
function multiple(self: ownPlayer): Node {
  self.m_bullet_cost_label = label('', { ...money(56), fit: 176 });
  const arrow: DrawStep = { kind: 'poly', points: [44, 9, 58, 25, 30, 25], fill: '#ffffff' };
  const list = drawing(88, 34, [...plate(88, 34, 'gold', { r: 14, drop: 0, gloss: false }), arrow], { y: 142 });
  self.steps = [stepButton(self, 'feiji/game/seat/minus', -156, -1), stepButton(self, 'feiji/game/seat/plus', 156, 1)];
  return node(
    {},
    clickable(node({ width: 200, height: 84, y: 78 }, self.m_bullet_cost_label), () => {
      if (self.hasChoice) self.toggleChoices();
    }),
    clickable(list, () => self.toggleChoices()),
    ...self.steps,
  );
}

/** The vouchers and the button to exchange them, on the right. */
function vouchers(self: ownPlayer): Node {
  self.m_gift_label = label('0', { ...money(34), fit: 120 }, { x: 326, y: 40 });
  const words = label('兑换', onEnamel(30, 'gold'));
  self.game_exchangeBtn = drawing(112, 64, plate(112, 64, 'gold', { r: 18, drop: 6 }), { x: 472, y: 54 }, words).node;
  return node(
    {},
    label('红包券', TEXT.icon, { x: 306, y: 92 }),
    sprite('hall/goods/1003', { x: 230, y: 42, width: 72, height: 72 }, { stretch: true }),
    self.m_gift_label,
    clickable(self.game_exchangeBtn, () => self.openExchange()),
  );
}

/** Shows the words of the hint about more envelopes, beside the rocket button. */
function envelopeTip(): Node {
  const words = label('红包快领完啦，加速可获得更多红包！', TEXT.icon);
  const width = words.node.width + 56;
  return drawing(width, 72, tipSteps(width, 72), { x: 396 - width / 2, y: 1040 }, words).node;
}

/** Fills the space below the bar, which only tall phones show. */
function footing(): Node {
  // Wider than the screen, as is the board: a big kill shakes the screen.
  const width = view.width * 1.1;
  const fill = gradient([0, '#302FA9'], [0.3, '#1A1668'], [1, '#0B1040']);
  return drawing(width, BEYOND, [box(width, BEYOND, 0, { fill })], { y: -39, anchorY: 1 }).node;
}

/** The own bar at the bottom. Its origin is the middle of the screen's lower edge. */
function bar(self: ownPlayer): Node {
  self.vouchers = vouchers(self);
  self.newsList = Object.assign(new GainLines('newsList'), { x: -500, y: 160 });
  self.tipNode = envelopeTip();
  self.tipNode.active = false;
  clickable(self.tipNode, () => self.hideHongBaoTip());
  self.upgradeSkeNode = on(new Skeleton('fishing/upgrade'), { y: view.height / 2, active: false });
  const board = sprite('feiji/game/seat/own', { y: 55 });
  // A tap that misses a button must not fire.
  board.node.addComponent(new BlockInput());
  return node(
    {},
    self.newsList,
    footing(),
    board,
    riches(self),
    multiple(self),
    self.vouchers,
    self.tipNode,
    self.upgradeSkeNode,
  );
}

export default prefab(ownPlayer, bar);
