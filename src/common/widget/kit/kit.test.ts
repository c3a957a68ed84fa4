/*
 * Checks the kit's builders where several of them work together: layout, refilling under a finger,
 * enamel colours, claim rows, tabs, shrinking texts and the rules popup. The tests build real
 * nodes and read back positions, texts, outlines and flags, without comparing images. Only the tap
 * test runs a scene and sends touches; the others call the components directly.
 */
import { expect, test } from 'vitest';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { touches } from '~/engine/touch';
import { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { money, onEnamel } from '../look';
import { button, claimRow, dotOf, field, label, lit, node, paint, popup, refill, row, rules, selectTab, tab } from '.';
import { Plate } from './plate';

/**
 * Compares the drawn steps, not the enamel's name, so a plate that kept its name but wasn't
 * redrawn would fail.
 */
const enamelOf = (part: { node: { getComponent(kind: typeof Plate): Plate | undefined } }) =>
  part.node.getComponent(Plate)!.steps;

test('a spread row reaches from end to end, and marks on a corner do not move its parts', () => {
  const parts = [50, 30, 50].map((width) => node({ width, height: 20 }));
  const mark = node({ width: 10, height: 10, x: 7, floats: true });
  // The parts take 130 of 330, which leaves two gaps of 100. The first centre is therefore -165 +
  // 25 = -140 and the second -165 + 50 + 100 + 15 = 0. The mark floats, so it keeps its x of 7 and
  // uses up no room.
  row({ width: 330, pack: 'spread' }, ...parts, mark);
  expect([...parts, mark].map(({ x }) => x)).toEqual([-140, 0, 140, 7]);
});

test('a tap counts although new data replaces the button under the finger', () => {
  const scene = new Node('scene').setSize(1080, 1920).setAnchor(0, 0);
  director.runScene(scene);
  const rows = scene.addChild(node({ x: 500, y: 500 }));
  const clicks: string[] = [];
  const show = (text: string) =>
    refill(
      rows,
      button(text, 'gold', () => clicks.push(text)),
    );
  const texts = () => rows.getComponentsInChildren(Label).map((one) => one.text);
  show('1');
  touches.start(1, 500, 500);
  // Finger 1 is still down on the first button, so `refill` holds back both replacements until
  // `touches.end`.
  show('2');
  show('3');
  expect(texts()).toEqual(['1']);
  touches.end(1, 500, 500);
  expect([clicks, texts()]).toEqual([['1'], ['3']]);
});

test('a painted button has its new enamel again after it was disabled, and its text the right outline', () => {
  const buy = lit(button('购买', 'gold', null));
  const outline = () => buy.label.style.outline!.color;
  paint(buy, 'green');
  const green = enamelOf(buy);
  const line = onEnamel(40, 'green').outline!.color;
  expect(outline()).toBe(line);
  // Disabling greys the plate without forgetting green. `recolour` replaces only outlines that
  // match the old enamel's line colour, so the outline must follow each change exactly to be found
  // again.
  buy.interactable = false;
  expect(outline()).toBe(onEnamel(40, 'grey').outline!.color);
  buy.interactable = true;
  expect([enamelOf(buy), outline()]).toEqual([green, line]);
});

test('a claim row changes its button, text and dot together, but not the look of gold numbers', () => {
  const price = label(5, money(32));
  const line = claimRow({ width: 900, title: label('签到', onEnamel(38, 'violet')), info: price, click: () => {} });
  // Taken before the first `show`, which repaints the row and could already change it.
  const { outline } = price.style;
  const shown = (['ready', 'open', 'locked', 'taken'] as const).map((claim) => {
    line.show(claim);
    return [line.button.label.text, line.button.interactable, dotOf(line.button).active];
  });
  expect(shown).toEqual([
    ['领取', true, true],
    ['去完成', true, false],
    ['领取', false, false],
    ['已领取', false, false],
  ]);
  expect(price.style.outline).toEqual(outline);
});

test('a tab stays the current one when it can be pressed again', () => {
  const tabs = ['一', '二'].map((text) => tab(text, () => {}));
  selectTab(tabs, 1);
  expect(tabs.map(({ isCurrent, interactable }) => [isCurrent, interactable])).toEqual([
    [false, true],
    [true, false],
  ]);
  // `selectTab` has just disabled this tab, so this proves that `isCurrent` isn't derived from
  // `interactable`.
  tabs[1]!.interactable = true;
  expect(tabs[1]!.isCurrent).toBe(true);
});

test('long texts shrink to their place', () => {
  const wide = '很长很长很长很长很长很长很长很长很长很长很长';
  const buy = button(wide, 'gold', null, { width: 200 });
  const title = label(wide, onEnamel(38, 'violet'));
  // Without an icon the title gets 600 - 22 - 24 for the padding, less 190 for the button and 26
  // for the gap: 338.
  claimRow({ width: 600, title, click: () => {} });
  const caption = field('hall/icon/user', wide, '').getComponentsInChildren(Label)[0]!;
  expect([buy.label, title, caption].map((text) => Math.round(text.node.width))).toEqual([168, 338, 136]);
});

test('the question mark opens the rules above the popup, and their cross closes them', () => {
  const help = rules('1、先到先得');
  const root = popup({ title: '活动', help }, label('…'));
  // Takes the first match below `inside`, so the cross is looked up in `help` itself, not in the
  // whole popup.
  const press = (name: string, inside: Node) =>
    inside
      .getComponentsInChildren(Button)
      .find(({ node }) => node.name === name)!
      .click();
  expect([root.children.at(-1), help.active]).toEqual([help, false]);
  press('help', root);
  expect(help.active).toBe(true);
  press('close', help);
  expect(help.active).toBe(false);
});
