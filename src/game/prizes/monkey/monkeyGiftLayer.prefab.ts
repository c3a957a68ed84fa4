/*
 * Builds the screen of the guessing game and hands its labels, monkeys, buttons and panels to
 * monkeyGiftLayer, which fills and switches them later. The buttons only call that class's
 * handlers, so no rule of the game is kept here. The order of the root's children matters, as
 * later ones lie over earlier ones. The generator at the end leads the screen through its main
 * states with sample values.
 */
import { prefab } from '~/common/ui/prefab';
import {
  button,
  clickable,
  closeButton,
  dim,
  drawing,
  halo,
  helpButton,
  label,
  node,
  on,
  pill,
  popup,
  ribbon,
  rich,
  row,
  rules,
  sheet,
  sprite,
  wellOf,
} from '~/common/widget/kit';
import { gradient, money, TEXT } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { Skeleton } from '~/engine/widgets/skeleton';
import { type Figure, monkeyGiftLayer } from './monkeyGiftLayer';

/**
 * Distance of each monkey, and of the button below it, from the middle.
 */
const SIDE = 258;

/** The background: a night sky above a floor in violet light. */
function stage(): Node {
  const all = view.height + 2 * BEYOND;
  // Turns a height above the middle into a fraction from the top, so the colours keep their place
  // on any screen. With `all` at 2000, 250 gives 0.375 and -620 gives 0.81. The stops stay in
  // order only while `all` is above 1240.
  const at = (y: number) => (all / 2 - y) / all;
  const fill = gradient(
    [0, '#0B1040d9'],
    [at(250), '#150F4Ad9'],
    [at(-280), '#1C1270f2'],
    [at(-440), '#4A2AC8f2'],
    [at(-620), '#20146Cf2'],
    [1, '#120E4Af7'],
  );
  const made = sheet(fill);
  made.addComponent(new BlockInput());
  return made;
}

/** A monkey in its shaft of light. */
function figure(side: 'l' | 'r', x: number): Figure & { node: Node } {
  const skeleton = on(new Skeleton('fishing/monkey'), { y: -50, scale: 1.34 });
  // The game later plays `win_` or `lose_` with the same letter and then returns to this clip.
  skeleton.setAnimation(0, `idle_${side}`, true);
  const coins = on(new Skeleton('fishing/reward/coins'), { y: 60 });
  coins.setAnimation(0, 'idle', true);
  // Hidden until a right guess; the end of that guess hides it again.
  const glory = node({ active: false }, node({ y: 20 }, rays(430)), coins);
  const shaft = sprite(
    'fishing/light/column',
    { y: 60, scale: 1.2, opacity: 120, color: 0xd8c8ff },
    { additive: true },
  );
  const floor = halo(540, 150, '#E8D8FF', { y: -430 });
  // The glory comes before the skeleton, so that rays and coins lie behind the monkey.
  return { side, skeleton, glory, node: node({ x }, shaft, floor, glory, skeleton) };
}

/** Drawn with hands, so that it doesn't look like a coin. */
const clock = (): Node =>
  drawing(
    44,
    44,
    [
      { kind: 'circle', x: 22, y: 22, r: 18, stroke: { width: 6, color: '#FFD23E' } },
      { kind: 'poly', open: true, points: [22, 11, 22, 23, 30, 23], stroke: { width: 5, color: '#FFD23E' } },
    ],
    { x: -84 },
  ).node;

function build(self: monkeyGiftLayer): Node {
  const left = figure('l', -SIDE);
  const right = figure('r', SIDE);
  // The buttons below must pass these same objects, because the game finds the other monkey by
  // comparing the picked one with `left`.
  Object.assign(self, { left, right });
  const choice = (text: string, picked: Figure, x: number) =>
    button(text, 'gold', () => self.btnOpenClick(picked), { x, y: -603, width: 340, height: 118, size: 'large' });
  self.choices = [choice('选左边', left, -SIDE), choice('选右边', right, SIDE)];

  self.currentRewardLabel = label('', { ...money(126), fit: 260 });
  // The number sits in a node of fixed width, so the words beside it keep their places while it
  // grows from 20 to 640.
  const board = row(
    { gap: 24, y: 494 },
    label('猜中得', { ...TEXT.heading, size: 54, color: 0xfff3b0, outline: { width: 8, color: 0x74082a } }),
    node({ width: 290, height: 150 }, self.currentRewardLabel),
    label('倍', money(72)),
  );
  self.roundLabel = label('', { ...TEXT.body, size: 40 });
  self.remainLabel = label('', { ...TEXT.body, size: 44 }, { x: 24 });

  // Rich text, because the question sets colours and a size by tags within its words.
  self.rewardLabel = rich('', { ...TEXT.body, size: 40, lineHeight: 76, align: 'center' });
  self.settlementPanel = popup(
    { title: '提示' },
    wellOf({}, self.rewardLabel),
    row(
      { gap: 40 },
      button('放弃', 'blue', () => self.btnGiveUpClick(), { size: 'large', width: 340 }),
      // The phone's back key opens this panel, and must not end the game with its second press.
      button('继续猜', 'green', () => self.btnGoonClick(), { size: 'large', width: 340, name: 'close' }),
    ),
  );
  self.ruleNode = rules('1.每次猜中可翻倍，最多可猜6次。', '2.若猜错，可获得基础10倍的奖励。');
  clickable(self.ruleNode.getChild('dim')!, () => self.btnRuleBgClick(), { silent: true });
  // The countdown stands still while this panel is active, so it has to start hidden.
  self.settlementPanel.active = false;
  self.maskNode = node({ width: view.width, height: view.height, active: false });
  self.maskNode.addComponent(new BlockInput());

  // The mask lies over the choices and the corner buttons, but under both panels, so an open panel
  // can still be used while a guess waits for its answer.
  const root = node(
    { width: view.width, height: view.height, opacity: 0 },
    dim(),
    stage(),
    left.node,
    right.node,
    ...self.choices,
    ribbon('灵猴猜猜猜').node.setPosition(0, 711),
    sprite('effs/jiesuan/board', { y: 492, scale: 1.14 }),
    board,
    pill(250, 66, { x: -285, y: 297 }, self.roundLabel),
    pill(250, 66, { x: 285, y: 297 }, clock(), self.remainLabel),
    helpButton(() => self.btnRuleClick()).node.setPosition(-444, 711),
    closeButton(() => self.btnSettlementClick()).node.setPosition(444, 711),
    self.maskNode,
    self.settlementPanel,
    self.ruleNode,
  );
  root.runAction(to(0.25, { opacity: 255 }));
  return root;
}

export default prefab(monkeyGiftLayer, build, function* (game) {
  game.currentRewardLabel.text = 40;
  game.roundLabel.text = '(2/6轮)';
  game.remainLabel.text = '12s';
  yield '';
  // Without a state from the server, the panel names the initial wins of the class, 100 and 200.
  game.btnSettlementClick();
  yield 'stop';
  // Closes the first panel, so that the rules are shown alone.
  game.btnGoonClick();
  game.btnRuleClick();
  yield 'rules';
  game.btnRuleBgClick();
});
