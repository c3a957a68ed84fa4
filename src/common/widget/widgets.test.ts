/*
 * Runs the widgets in the engine itself and checks what they show and report. A new scene replaces
 * the last one before each test, and time moves only when a test steps the director, so the tests
 * decide exactly how many frames pass between two actions. The list and the reel are judged by the
 * places and contents of their nodes, the buttons by direct calls of `click`, and the long presses
 * by touches that go through the engine.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { touches } from '~/engine/touch';
import { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { ScrollView } from '~/engine/widgets/scrollView';
import { AudioManager } from '../audio/AudioManager';
import { ButtonExtend } from './ButtonExtend';
import { ButtonLimit } from './ButtonLimit';
import { HoldButton } from './HoldButton';
import { button, node } from './kit';
import { type ListRow, list } from './ListView';
import { SlotPanel } from './SlotPanel';

let scene: Node;
beforeEach(() => {
  scene = new Node('scene');
  director.runScene(scene);
});
/** Plays frame by frame, as a phone does. */
const play = (seconds: number) => {
  // Rounding keeps the number of frames exact: 1.6 - 1.2 seconds comes out a hair above 0.4, and
  // without it the loop would play 25 frames instead of 24. `play(0)` plays none.
  for (let frame = 0; frame < Math.round(seconds * 60); frame++) director.step(1 / 60);
};

class Row extends Component implements ListRow<number> {
  static made = 0;
  item = -1;
  setData(item: number) {
    this.item = item;
  }
}

test('a list creates only as many rows as it shows, whatever its length', () => {
  // The counter is static and the factory below raises it, so it counts rows that were created,
  // not rows that were given new data.
  Row.made = 0;
  const made = list<number>(500, 400, () => {
    Row.made++;
    return node({ width: 500, height: 99 }).addComponent(new Row());
  });
  scene.addChild(made.node);
  const scrollView = made.getComponent(ScrollView)!;
  const { content } = scrollView;
  // Sorted by number, because the order of the children need not follow the data once rows are
  // reused.
  const shown = () => content.children.map((row) => row.getComponent(Row)!.item).sort((a, b) => a - b);

  made.setDataSet(Array.from({ length: 1000 }, (_, index) => index));
  expect(shown()).toEqual([0, 1, 2, 3, 4, 5, 6]);
  // A row takes 99 pixels and a gap of 1, with one more gap at the end. Row 0 therefore has its
  // middle at -(99 * 0.5) - 0 - 1 = -50.5.
  expect(content.height).toBe(1000 * 100 + 1);
  for (const row of content.children)
    expect(row.y).toBe(-(99 * (row.getComponent(Row)!.item + 0.5)) - row.getComponent(Row)!.item - 1);

  for (let step = 0; step < 40; step++) {
    content.y += 370;
    play(1 / 60);
    // At the top `content.y` is 200, half the height of the view. After the first step it is 570,
    // so 370 pixels are hidden and rows 3 to 7 touch the view; further rows may exist beyond its
    // edges.
    const first = Math.floor((content.y - 200) / 100);
    expect(shown()).toEqual(expect.arrayContaining([first, first + 1, first + 2, first + 3, first + 4]));
  }
  // By now the list has reached row 152, which so few rows can do only by being used again.
  expect(Row.made).toBeLessThan(12);

  scrollView.scrollToBottom();
  play(1 / 60);
  expect(shown().at(-1)).toBe(999);

  // Newer data moves neither the list nor its rows.
  const { y } = content;
  // The row itself is kept, not just its index, to prove that `refresh` gives the same row its new
  // item.
  const last = content.children.find((row) => row.getComponent(Row)!.item === 999)!;
  made.refresh(Array.from({ length: 1000 }, (_, index) => index + 1000));
  play(1 / 60);
  expect([content.y, last.getComponent(Row)!.item]).toEqual([y, 1999]);
  // Three rows need 301 pixels and the view has 400, so the list has to return to its top.
  made.refresh([1, 2, 3]);
  for (let frames = 0; frames < 2; frames++) play(1 / 60);
  expect([content.y, shown()]).toEqual([200, [1, 2, 3]]);
  made.setDataSet([7]);
  expect(shown()).toEqual([7]);
  expect(made.getComponent(ScrollView)!.content.y).toBe(200);
  made.setDataSet([]);
  expect(shown()).toEqual([]);
});

test('a reel stops at the chosen cell, keeps the order of its ring, and reports each end once', () => {
  const reel = new SlotPanel();
  const calls: string[] = [];
  Object.assign(reel, {
    max_speed_n: 3000,
    turn_lap_n: 2,
    turn_lap_random_n: 2,
    scorll_finish_cb_os: [() => calls.push('run')],
    rebound_finish_cb_os: [() => calls.push('rest')],
  });
  const cells = Array.from({ length: 10 }, (_, digit) => {
    const cell = node({ name: String(digit), width: 80, height: 95 }, node({ name: 'checked' }));
    return cell.addComponent(new Label(digit)).node;
  });
  // Set again after the labels are added, so that the cells measure 95 whatever a label does to
  // its node.
  for (const cell of cells) cell.height = 95;
  scene.addChild(node({}, ...cells)).addComponent(reel);
  const places = () => cells.map((cell) => cell.y);

  reel.showIndex(9, true);
  // The cells form a ring of 1000 pixels, 100 apart. With 9 in the middle, 0 follows at 100 and 3
  // at 400; 4 continues at the other end, at -500.
  expect(places()).toEqual([100, 200, 300, 400, -500, -400, -300, -200, -100, 0]);
  expect(cells.filter((cell) => cell.getChild('checked')!.active).map((cell) => cell.name)).toEqual(['9']);
  expect(reel._comp_move_dist(0)).toBe(100);
  expect(reel._comp_move_dist(9)).toBe(0);

  reel.startScroll(3);
  let before = cells[3]!.y;
  let fastest = 0;
  while (!calls.includes('rest')) {
    director.step(1 / 60);
    const way = Math.abs(cells[3]!.y - before);
    // A cell that leaves at one end comes back at the other, which looks like a leap of almost
    // 1000. A way of 970 is really a move of 30.
    fastest = Math.max(fastest, Math.min(way, 1000 - way));
    before = cells[3]!.y;
  }
  // The lower bound proves that the reel really spins; the upper one is its top speed for one
  // frame, 50 pixels.
  expect(fastest).toBeGreaterThan(20);
  expect(fastest).toBeLessThanOrEqual(3000 / 60);
  // Another second, in which a repeated callback would show up.
  play(1);
  expect(calls).toEqual(['run', 'rest']);
  expect(places()).toEqual([-300, -200, -100, 0, 100, 200, 300, 400, -500, -400]);
});

test('a button plays its sound once for each tap that does something', () => {
  const playEffect = vi.spyOn(AudioManager, 'playEffect').mockReturnValue(undefined as never);
  const buy = button('购买', 'gold', () => {});
  const quiet = button('兑换', 'gold', () => {}, { silent: true });
  // Only `buy` may sound here: `quiet` is silent, and the third button has nothing to do.
  for (const one of [buy, quiet, button('装饰', 'gold', null)]) one.click();
  buy.interactable = false;
  buy.click();
  expect(playEffect.mock.calls).toEqual([['audio/click']]);
  playEffect.mockRestore();
});

test('a second tap on a popup that has just closed buys nothing', () => {
  const popup = scene.addChild(new Node('popup'));
  const bought = vi.fn(() => popup.destroy());
  const buy = button('购买', 'gold', bought);
  popup.addChild(buy.node);
  buy.click();
  // The first click destroyed the popup together with this button, yet the test still holds the
  // button and can click it.
  buy.click();
  expect(bought).toHaveBeenCalledOnce();
});

test('a quick second tap is ignored', () => {
  const taps = (debouncer: Component, times: number[]) => {
    const counted: number[] = [];
    let now = 0;
    const target = scene.addChild(node({ width: 10, height: 10 }));
    const button = target.addComponent(new Button(() => counted.push(now)));
    target.addComponent(debouncer);
    play(1 / 60);
    for (const time of times) {
      // The times count from the first tap, so only the difference to the previous one is played.
      play(time - now);
      now = time;
      button.click();
    }
    return counted;
  };
  // Both ignore the tap at 0.5. They differ at 1.6, just 0.4 seconds after a counted tap:
  // `ButtonLimit` drops it, `ButtonExtend` counts it.
  expect(taps(new ButtonLimit(), [0, 0.5, 1.2, 1.6])).toEqual([0, 1.2]);
  expect(taps(new ButtonExtend(), [0, 0.5, 1.2, 1.6])).toEqual([0, 1.2, 1.6]);
});

test('long presses and double clicks', () => {
  const calls: string[] = [];
  const target = scene.addChild(node({ width: 100, height: 100 }));
  const hold = target.addComponent(new HoldButton());
  hold.longTouchEvent = () => calls.push('long');
  hold.doubleClickEvent = () => calls.push('double');
  const press = (seconds: number) => {
    touches.start(1, 0, 0);
    play(seconds);
    touches.end(1, 0, 0);
  };
  press(2.5);
  // `splice(0)` also empties the list, so that the next check sees new calls only.
  expect(calls.splice(0)).toEqual(['long']);
  press(0.1);
  play(0.2);
  press(0.1);
  expect(calls.splice(0)).toEqual(['double']);
  // These taps come at 0, 0.6 and 0.8 seconds and make no double click, although the last two are
  // close together. The tap at 1.1 completes one with that at 0.8.
  press(0);
  play(0.6);
  press(0);
  play(0.2);
  press(0);
  expect(calls).toEqual([]);
  play(0.3);
  press(0);
  expect(calls).toEqual(['double']);
});
