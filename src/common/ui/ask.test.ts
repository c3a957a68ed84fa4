/*
 * Checks the life of a request made with ask: sending, the answer, the timeout, a late answer and
 * a lost connection. Each test runs a scene, sets a field of a small model to play the server, and
 * moves time on with director.step, so nothing really waits. The order of the steps matters, since
 * taps, answers and timers are judged by the time that has passed since the request. Calls of the
 * mocked showTips add up across tests, so later ones clear them first.
 */
import { expect, test, vi } from 'vitest';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { observable } from '~/engine/observable';
import { HallConnection } from '../net/connections';
import { NO_ANSWER } from '../net/HttpHelper';
import { button } from '../widget/kit';
import { ask, PATIENCE } from './ask';
import { showReconnecting, showTips } from './screens';

type Order = { id: number } | null;
class Shop extends observable('TestShop', () => ({ bought: null as Order, paid: null as Order })) {}
class Screen extends Component {}

test('a request is sent once, takes the next answer to it, and shows a tip if none comes', () => {
  const shop = new Shop();
  const events: unknown[] = [];
  const screen = new Screen();
  const buy = button('购买', 'gold', () =>
    ask(screen, shop, 'bought', () => events.push('sent'), {
      button: buy,
      isMine: ({ id }) => id > 0,
      onAnswer: ({ id }) => events.push(id),
    }),
  );
  const scene = new Node('scene');
  scene.addChild(buy.node);
  scene.addComponent(screen);
  director.runScene(scene);

  // This value is there before the request, so it must not count as its answer.
  shop.setBought({ id: 1 });
  buy.click();
  buy.click();
  // 0 is refused by isMine, 2 is the answer and ends the waiting, and 3 finds nobody listening.
  for (const id of [0, 2, 3]) shop.setBought({ id });
  // The second tap of a quick double tap comes after a fast answer.
  buy.click();
  expect(events.splice(0)).toEqual(['sent', 2]);
  // The button takes taps again 0.3 seconds after the request, not after the answer.
  director.step(0.3);

  buy.click();
  director.step(4.9);
  buy.click();
  expect(showTips).not.toBeCalled();
  // 4.9 + 0.2 seconds pass the timeout of 5.
  director.step(0.2);
  expect(vi.mocked(showTips).mock.calls).toEqual([[NO_ANSWER]]);
  // Without a query nothing listens for late answers, so this one has no effect.
  shop.setBought({ id: 4 });
  buy.click();
  expect(events).toEqual(['sent', 'sent']);

  // A player who sees that the connection is lost needs no second message.
  showReconnecting();
  director.step(5.1);
  expect(showTips).toBeCalledTimes(1);
  buy.click();
  expect(events).toEqual(['sent', 'sent', 'sent']);
});

test('the end of a request is reported and the new state requested, even if the screen has closed meanwhile', () => {
  const shop = new Shop();
  const screen = new Screen();
  const [onAnswer, onEnd, query] = [vi.fn(), vi.fn(), vi.fn()];
  director.runScene(new Node('scene'));
  const node = new Node();
  // The screen sits on a node of its own, so that it can be destroyed while the scene goes on.
  node.addComponent(screen);
  director.scene!.addChild(node);
  ask(screen, shop, 'bought', () => {}, { onAnswer, onEnd, query });
  node.destroy();
  director.step(0.1);
  for (const id of [1, 2]) shop.setBought({ id });
  // onAnswer needs a living screen, but onEnd and query don't. The second value comes after the
  // listener is gone.
  expect([onAnswer.mock.calls, onEnd.mock.calls, query.mock.calls.length]).toEqual([[], [[{ id: 1 }]], 1]);
});

test('a late answer requests the new state once more, unless the player has tried again', () => {
  const shop = new Shop();
  const [screen, query] = [new Screen(), vi.fn()];
  const scene = new Node('scene');
  scene.addComponent(screen);
  director.runScene(scene);
  const buy = () => ask(screen, shop, 'bought', () => {}, { query, seconds: PATIENCE });

  buy();
  director.step(PATIENCE - 0.1);
  expect(query).not.toBeCalled();
  director.step(0.2);
  for (const id of [1, 2]) shop.setBought({ id });
  // One query comes from giving up after 13 seconds, one from the first late answer. That answer
  // also removes the listener, so the second adds none.
  expect(query).toBeCalledTimes(2);

  buy();
  director.step(PATIENCE + 0.1);
  buy();
  shop.setBought({ id: 3 });
  // Giving up adds the third query and the new request's answer the fourth. The late listener was
  // bound earlier and runs while the new request is still open, so it leaves the query to that
  // one.
  expect(query).toBeCalledTimes(4);

  // A lost connection has lost the answer, too.
  buy();
  showReconnecting();
  vi.spyOn(HallConnection, 'isIn', 'get').mockReturnValueOnce(true);
  // The check after 5 seconds finds the loss and the restored connection, and gives up long before
  // the 13 seconds are over.
  director.step(5.1);
  expect(query).toBeCalledTimes(5);
});

test('a player who presses a button and has to wait long is told so until the answer', () => {
  const shop = new Shop();
  const screen = new Screen();
  const scene = new Node('scene');
  scene.addComponent(screen);
  director.runScene(scene);
  vi.mocked(showTips).mockClear();
  ask(screen, shop, 'bought', () => {}, { button: button('购买', 'gold', null), seconds: PATIENCE });
  // Reminders come every 4 seconds, so 9 seconds bring two. The answer then cancels them along
  // with the timeout.
  director.step(9);
  shop.setBought({ id: 1 });
  director.step(9);
  expect(vi.mocked(showTips).mock.calls).toEqual([['请稍候'], ['请稍候']]);
});

test('an empty answer ends the waiting, and the end of an earlier request leaves the button to the later one', () => {
  const shop = new Shop();
  const [screen, onAnswer, send] = [new Screen(), vi.fn(), vi.fn()];
  const buy = button('购买', 'gold', () =>
    ask(screen, shop, 'bought', send, {
      button: buy,
      onAnswer: () => ask(screen, shop, 'paid', send, { button: buy, onAnswer }),
    }),
  );
  const scene = new Node('scene');
  scene.addChild(buy.node);
  scene.addComponent(screen);
  director.runScene(scene);

  vi.mocked(showTips).mockClear();
  buy.click();
  shop.setBought({ id: 1 });
  // The first request's delayed release falls due here, but the button now belongs to the second
  // request and stays deaf.
  director.step(0.4);
  buy.click();
  expect(send).toBeCalledTimes(2);

  // Null ends the waiting without onAnswer and cancels the timeout, so no tip follows and the
  // button works again.
  shop.setPaid(null);
  director.step(5.1);
  buy.click();
  expect(send).toBeCalledTimes(3);
  expect([onAnswer, vi.mocked(showTips)].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
});
