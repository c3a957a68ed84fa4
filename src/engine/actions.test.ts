/*
 * Checks where actions bring a node, and when they end, by stepping the director by hand. Each
 * test gets a new scene with one node in it, and the actions run on that node. A table covers the
 * basic actions at chosen moments; the tests after it cover overlapping moves, exact timing, and
 * actions that stop or remove their own node.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  type Action,
  bezierTo,
  by,
  call,
  easeInOut,
  expoIn,
  forever,
  jumpBy,
  remove,
  repeat,
  sequence,
  sineOutIn,
  speed,
  to,
  together,
  wait,
} from './actions';
import { director } from './director';
import { Node } from './node';

let node: Node;
beforeEach(() => {
  const scene = new Node();
  director.runScene(scene);
  node = scene.addChild(new Node());
});

const step = (times: number, dt = 1 / 60) => {
  for (let i = 0; i < times; i++) director.step(dt);
};

// Each case has a function that makes the action, so that both step lengths below start a new one.
// The moments count from the start. In `together`, x is 1 + 2 = 3 after 2 seconds; the next move
// waits for the longer part, and at 3.5 has added 5 to 4.
test.each<[string, () => Action, [after: number, x: number][]]>([
  [
    'to',
    () => to(1, { x: 100 }),
    [
      [0.25, 25],
      [1, 100],
      [9, 100],
    ],
  ],
  [
    'by',
    () => by(1, { x: 100 }),
    [
      [0.5, 50],
      [1, 100],
    ],
  ],
  [
    'sequence',
    () => sequence(wait(1), by(1, { x: 10 }), by(1, { x: -4 })),
    [
      [1.5, 5],
      [2.5, 8],
      [9, 6],
    ],
  ],
  [
    'together',
    () => sequence(together(by(1, { x: 1 }), by(3, { x: 3 })), by(1, { x: 10 })),
    [
      [2, 3],
      [3.5, 9],
    ],
  ],
  [
    'repeat',
    () => repeat(by(1, { x: 1 }), 3),
    [
      [2, 2],
      [9, 3],
    ],
  ],
  [
    'forever',
    () => forever(by(1, { x: 1 })),
    [
      [2, 2],
      [9, 9],
    ],
  ],
  [
    'speed',
    () => speed(by(1, { x: 10 }), 2),
    [
      [0.25, 5],
      [0.5, 10],
    ],
  ],
  [
    'jump',
    () => jumpBy(1, 10, 0, 80, 2),
    [
      [0.5, 5],
      [1, 10],
    ],
  ],
  [
    'curve',
    () => bezierTo(1, { x: 0, y: 9 }, { x: 8, y: 9 }, { x: 8, y: 0 }),
    [
      [0.5, 4],
      [1, 8],
    ],
  ],
  [
    'ease',
    () => to(1, { x: 100 }, easeInOut(3)),
    [
      [0.25, 6.25],
      [0.5, 50],
      [1, 100],
    ],
  ],
])('%s: the node is at the right place at any moment, with steps of any length', (_, action, places) => {
  // The moments are multiples of 0.25, so both lengths reach them in whole frames. With the long
  // one, an action may end in the very frame that is checked.
  for (const dt of [1 / 60, 0.25]) {
    node.x = 0;
    // The node is shared by both rounds, and the endless action of the first would go on moving it
    // in the second.
    node.stopAllActions();
    node.runAction(action());
    let now = 0;
    for (const [after, x] of places) {
      step(Math.round((after - now) / dt), dt);
      now = after;
      expect(node.x).toBeCloseTo(x, 6);
    }
  }
});

test('easings begin at 0 and end at exactly 1', () => {
  // Compared exactly, since a node must not rest a fraction away from its goal. The plain formula
  // 2^(10(t - 1)) would give 1/1024 at 0.
  for (const ease of [expoIn, sineOutIn, easeInOut(1), easeInOut(3)]) expect([ease(0), ease(1)]).toEqual([0, 1]);
  expect(easeInOut(1)(0.3)).toBeCloseTo(0.3);
});

test('moves by an amount add up when they overlap', () => {
  const shake = () => sequence(by(0.1, { x: 10 }), by(0.1, { x: -10 }));
  node.runAction(shake());
  step(3);
  node.runAction(shake());
  // Both shakes are under way here, and this push comes from outside. Each shake adds and takes
  // back 10, so just the push remains; writing absolute places would lose it.
  node.x += 5;
  step(60);
  expect(node.x).toBeCloseTo(5);
});

test('a wait of one frame takes exactly one frame', () => {
  let ticks = 0;
  node.runAction(
    forever(
      sequence(
        wait(1 / 60),
        call(() => ticks++),
      ),
    ),
  );
  // Over 600 frames, a small rounding error in each wait would add up to a missing or an extra
  // tick.
  step(600);
  expect(ticks).toBe(600);
});

test('an action can stop all actions of its node, itself included', () => {
  const calls: string[] = [];
  const other = node.runAction(
    sequence(
      wait(2),
      call(() => calls.push('other')),
    ),
  );
  node.runAction(
    sequence(
      wait(1),
      call(() => {
        calls.push('stop');
        // This stops the untagged action, the tagged one, and the rest of the running sequence:
        // `after` must not follow, though it would be due in the same frame.
        node.stopAllActions();
      }),
      call(() => calls.push('after')),
    ),
    'tag',
  );
  // Five seconds, well past the moment when `other` would have called.
  step(300);
  expect([calls, node.actionCount, other.live]).toEqual([['stop'], 0, false]);
});

test('an endless action that removes its node runs once, however long the frame', () => {
  let rounds = 0;
  node.runAction(
    forever(
      sequence(
        wait(0.01),
        call(() => rounds++),
        remove(),
      ),
    ),
  );
  // A single frame of one hour, long enough for 360,000 rounds if the removal did not end the
  // loop.
  director.step(3600);
  expect(rounds).toBe(1);
});

test('a paused action continues where it stopped', () => {
  const move = speed(by(1, { x: 10 }), 1);
  node.runAction(move);
  step(30);
  // The factor can change while the action runs. At 0 the 100 frames add nothing, and the second
  // half of the move is still left for the last 30.
  move.factor = 0;
  step(100);
  expect(node.x).toBeCloseTo(5);
  move.factor = 1;
  step(30);
  expect(node.x).toBeCloseTo(10);
});
