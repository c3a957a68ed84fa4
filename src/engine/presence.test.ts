/*
 * Plays a hidden or sleeping phone by moving a calendar by hand: `now` feeds `clock.date`, and
 * `frame` advances it and passes the awake seconds to `director`. More than three seconds added to
 * `now` alone count as a sleep. The tests share `presence`, the calendar and the `returns` spy, so
 * later ones clear the spy first.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { call, sequence, wait } from './actions';
import { clock } from './clock';
import { director } from './director';
import { bus } from './events';
import { Node } from './node';
import { presence } from './presence';

/** The device's calendar, in seconds. */
let now = 1000;
const { date } = clock;
clock.date = () => Math.round(now * 1000);
// This frame clears `isWaking`, so a sleep in one test does not leave the next one away.
afterEach(() => {
  now += 1;
  presence.frame(0);
});

const frame = (seconds: number) => {
  now += seconds;
  director.step(presence.frame(seconds));
};
const returns = vi.fn();
bus.on('onReturn', ({ seconds, slept }) => returns(seconds, slept));

test('time asleep counts for no timer but those of a server in the same process, and any event ends the sleep', () => {
  // Sets `lastSign`; without it `wake` would return at once.
  frame(0.1);
  const fired: string[] = [];
  clock.after(2, () => fired.push('timeout'));
  clock.after(2, () => fired.push('server'), true);
  now += 25;
  // A lost connection is reported before the first frame.
  presence.wake();
  expect([fired, presence.isAway, returns.mock.calls]).toEqual([['server'], true, [[25, 25]]]);
  // The next frame counts its seconds from the last one before the sleep.
  director.step(presence.frame(25));
  frame(1.9);
  expect([fired, presence.isAway]).toEqual([['server'], false]);
  frame(0.2);
  expect([fired, returns.mock.calls.length]).toEqual([['server', 'timeout'], 1]);
});

test('a popup does not close by itself while the game is hidden, but targets fly on', () => {
  returns.mockClear();
  const scene = new Node('scene');
  director.runScene(scene);
  const closed: string[] = [];
  for (const [name, seconds] of [
    ['popup', 5],
    ['sky', 5],
    ['far sky', 60],
  ] as const) {
    const node = scene.addChild(new Node(name));
    node.pausesWhileHidden = name === 'popup';
    const end = call(() => closed.push(name));
    node.addChild(new Node('inside')).runAction(sequence(wait(seconds), end));
  }
  presence.hide();
  for (let second = 0; second < 10; second++) frame(1);
  now += 20;
  expect(closed).toEqual(['sky']);
  // Finds the 20 seconds of sleep and lets targets fly on: `far sky` now has 30 of its 60 seconds,
  // the popup still none.
  presence.show();
  // Ends the waking and counts as 0 seconds, so the popup needs five more frames.
  frame(1);
  expect(closed).toEqual(['sky']);
  for (let second = 0; second < 5; second++) frame(1);
  expect(closed).toEqual(['sky', 'popup']);
  expect(returns.mock.calls).toEqual([[30, 20]]);
});

test('a calendar that was set back counts as no absence', () => {
  returns.mockClear();
  presence.hide();
  // The gap of -3600 seconds is no sleep, and `onReturn` reports it as 0.
  now -= 3600;
  presence.show();
  expect(returns.mock.calls).toEqual([[0, 0]]);
  clock.date = date;
});
