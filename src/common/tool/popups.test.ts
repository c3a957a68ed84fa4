/*
 * Runs popups and menus in a real scene, with time moved on by hand through `director.step`. Two
 * bus events are recorded in `heard`, which shows whether closing a popup lets a waiting queue
 * continue. Each test starts with an empty list, a cleared flag and a new scene.
 */
import { beforeEach, expect, test } from 'vitest';
import { node } from '~/common/widget/kit';
import { game } from '~/config/state';
import { director } from '~/engine/director';
import { bus, type Handle } from '~/engine/events';
import { Node } from '~/engine/node';
import { menuPopAnim } from './anims';
import { PopupBaseLayer } from './PopupBaseLayer';

class Popup extends PopupBaseLayer {
  override onLoad() {
    this.p_begin();
  }
  override onDestroy() {
    this.p_finish(false);
  }
}

let heard: string[];
/**
 * Kept across tests so that the next setup can remove the old listeners. They push into the same
 * variable, so leftovers would record each event twice.
 */
let handles: Handle[] = [];
beforeEach(() => {
  for (const handle of handles) bus.off(handle);
  heard = [];
  handles = ['autoPopView', 'gamePopView'].map((event) => bus.on(event, () => heard.push(event)));
  game.isGamePopView = false;
  director.runScene(new Node('scene'));
});
const open = () => {
  const popup = new Popup();
  director.scene!.addChild(node({}, node({ name: 'panel' }))).addComponent(popup);
  return popup;
};

test('a popup lets the queues go on once, whoever closes it', () => {
  open().p_finish();
  director.step(0.1);
  expect(heard).toEqual([]);

  const queued = open();
  queued.isAutoPopView = true;
  game.isGamePopView = true;
  queued.p_finish();
  // Closing a second time must not announce anything again.
  queued.p_finish();
  director.step(0.1);
  // `splice(0)` also empties the list, so the last check sees only what the third popup causes.
  expect(heard.splice(0)).toEqual(['autoPopView', 'gamePopView']);

  // Destroyed without `p_finish` being called from outside; `onDestroy` does that. `isAutoPopView`
  // was set on the earlier popup only, so just the game's event is expected.
  open().node.destroy();
  director.step(0.1);
  expect(heard).toEqual(['gamePopView']);
});

test('a popup that goes with its scene opens nothing', () => {
  game.isGamePopView = true;
  open();
  director.runScene(new Node('next'));
  expect(heard).toEqual([]);
});

test('a menu unfolds and folds; leaving its scene on the way blocks no other menu', () => {
  const menu = () => director.scene!.addChild(node({ active: false }, node({}), node({}), node({})));
  const first = menu();
  menuPopAnim(first);
  // A second call while the menu is still unfolding must not fold it again. The 60 frames make up
  // one second, after which it must be fully open.
  menuPopAnim(first);
  for (let frame = 0; frame < 60; frame++) director.step(1 / 60);
  expect(first.active).toBe(true);
  expect(first.children.map(({ opacity, scale }) => [opacity, scale])).toEqual(Array(3).fill([255, 1]));
  menuPopAnim(first);
  // The scene changes while the first menu is folding. Opening another menu afterwards shows that
  // the interrupted animation left nothing locked.
  director.runScene(new Node('next'));
  director.step(1);
  const second = menu();
  menuPopAnim(second);
  expect(second.active).toBe(true);
});
