/*
 * Lets a chair catch FISH_CAISHEN at a test table and checks the reels, the purse and the prompt
 * that follows. openMammon registers the two prefabs, opens the table and sends the win; stepFor
 * then moves the time on, and the tests read the nodes in between. Because the layer goes away at
 * the end, isOpen looks for it anew on each call.
 */
import { expect, test } from 'vitest';
import { FishType } from '~/common/define/targets';
import { addPrefabs } from '~/common/ui/screens';
import { POP_LAYER_ZORDER } from '~/config/state';
import { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import prompt from '../../effects/RewardPrompt.prefab';
import reels from './richerGotNode.prefab';

const MACHINE = 'RicherWinLayer';

function openMammon(fishMulti: number, chairID = OWN_CHAIR) {
  addPrefabs({ 'richerGotNode.prefab.ts': { default: reels }, 'RewardPrompt.prefab.ts': { default: prompt } });
  const table = openTable();
  table.win(FishType.FISH_CAISHEN, chairID, { fishMulti, fishScore: 1000 * fishMulti });
  const { node, superLayer, skills } = table.room;
  const layer = node.getChild(MACHINE)?.getComponent(reels.Screen);
  return { ...table, layer, superLayer, skills, isOpen: () => Boolean(node.getChild(MACHINE)) };
}

test.each([
  [35, [0, 3, 5]],
  [1234, [2, 3, 4]],
])(
  'with a multiple of %i, the reels stop on its last digits, from the right to the left; then the win is shown',
  (multiple, digits) => {
    const { layer, superLayer, skills, isOpen } = openMammon(multiple);
    // The digit in the window is the child whose y is nearly 0. The children stand in the order of
    // their values, so the index is the digit: 35 gives 0, 3, 5.
    const shown = () => layer!.reels.map(({ node }) => node.children.findIndex(({ y }) => Math.abs(y) < 1));
    const stopped: number[] = [];
    // Steps of 0.1 seconds are much shorter than the time between two stops, so the list keeps the
    // order in which the reels end. Full opacity of a reel's node counts as its stop.
    while (stopped.length < 3) {
      stepFor(0.1);
      for (const [index, { node }] of layer!.reels.entries())
        if (node.opacity === 255 && !stopped.includes(index)) stopped.push(index);
    }
    expect([stopped, shown(), skills.isPaused]).toEqual([[2, 1, 0], digits, false]);
    expect(superLayer.children).toEqual([]);
    stepFor(1.6);
    expect([isOpen(), superLayer.children.map(({ name }) => name)]).toEqual([false, ['RewardPrompt']]);
  },
);

test('the win can be spent at once, but the purse shows it only after the reels', () => {
  const { my } = openMammon(35);
  const purse = () => my.m_coin_label.getComponent(Label)!.text;
  stepFor(3);
  expect([my.score, purse(), my.newsList.children.length]).toEqual([135_000, '100000', 0]);
  // Spending 1000 lowers the purse from 100000 to 99000, because the 35000 of the win are still
  // held back. After the reels it shows 134000.
  my.updateScore(134_000);
  stepFor(0.1);
  expect(purse()).toBe('99000');
  stepFor(4);
  expect([purse(), my.newsList.children.length]).toEqual(['134000', 1]);
});

test("another player's catch shows no reels", () => {
  expect(openMammon(35, 3).isOpen()).toBe(false);
});

test('the reels wait until an open popup is closed', () => {
  const { room, my, win } = openTable();
  const popup = room.node.addChild(new Node('popup'), POP_LAYER_ZORDER);
  win(FishType.FISH_CAISHEN, OWN_CHAIR, { fishMulti: 35, fishScore: 35_000 });
  stepFor(90);
  expect([room.node.getChild(MACHINE), my.newsList.children.length]).toEqual([undefined, 0]);
  popup.destroy();
  stepFor(7);
  expect([my.newsList.children.length, room.superLayer.children.map(({ name }) => name)]).toEqual([
    1,
    ['RewardPrompt'],
  ]);
});
