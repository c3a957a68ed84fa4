/*
 * Drives real scene trees through the shared `director` and checks what the nodes and components
 * do. The lifecycle tests compare the text that `Witness` components leave in `calls`, which
 * `taken` reads and empties, so each check covers only what happened since the last one. The
 * others look at the tree, at coordinates and at actions. Frames pass only where a test calls
 * `director.step`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { call, forever, sequence, wait } from './actions';
import { Component } from './component';
import { director } from './director';
import { log } from './log';
import { Node } from './node';

const calls: string[] = [];

/** Records the calls of its lifecycle. */
class Witness extends Component {
  constructor(private readonly name: string) {
    super();
  }
  override onLoad() {
    calls.push(`load ${this.name}`);
  }
  override start() {
    calls.push(`start ${this.name}`);
  }
  override onEnable() {
    calls.push(`show ${this.name}`);
  }
  override onDisable() {
    calls.push(`hide ${this.name}`);
  }
  override update() {
    calls.push(`update ${this.name}`);
  }
  override onDestroy() {
    calls.push(`end ${this.name}`);
  }
}

/**
 * `splice(0)` empties the list in place, so the witnesses go on writing to the same array.
 */
const taken = () => calls.splice(0).join(', ');
const witness = (name: string) => {
  const node = new Node(name);
  node.addComponent(new Witness(name));
  return node;
};

let scene: Node;
beforeEach(() => {
  scene = new Node('scene');
  director.runScene(scene);
  // Replacing the previous test's scene makes its witnesses record `hide` and `end`, which must
  // not leak into this test.
  calls.length = 0;
});

test('the lifecycle calls of a screen come in order', () => {
  const screen = witness('screen');
  const part = screen.addChild(witness('part'));
  scene.addChild(screen);
  // Marks the moment `addChild` returns: loading and showing come before it, `start` only with the
  // next frame.
  calls.push('opener');
  expect(taken()).toBe('load screen, load part, show screen, show part, opener');
  director.step(0.1);
  expect(taken()).toBe('start screen, start part, update screen, update part');

  part.active = false;
  expect(taken()).toBe('hide part');
  part.active = true;
  expect(taken()).toBe('show part');

  screen.destroy();
  screen.destroy();
  // `destroy` only marks the node and queues it. It keeps its parent and has recorded nothing
  // until the next step flushes the queue, before any update.
  expect([screen.isValid, screen.parent, taken()]).toEqual([false, scene, '']);
  director.step(0.1);
  expect(taken()).toBe('hide screen, hide part, end screen, end part');
});

test('a node that is hidden from the start loads when it is first shown', () => {
  const screen = witness('screen');
  screen.active = false;
  scene.addChild(screen);
  director.step(0.1);
  expect(taken()).toBe('');
  screen.active = true;
  expect(taken()).toBe('load screen, show screen');
});

test('the old scene is gone before the new one loads, and kept nodes stay', () => {
  const kept = witness('kept');
  director.keep(kept);
  scene.addChild(witness('old'));
  taken();
  const next = new Node();
  next.addChild(witness('new'));
  director.runScene(next);
  expect(taken()).toBe('hide old, end old, load new, show new');
  // It hangs on the stage, not in the scene, so it would outlive this test. The next `runScene`
  // flushes it.
  kept.destroy();
});

test('an error in a component stops neither the others nor its own later calls', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  class Faulty extends Witness {
    override onLoad() {
      throw new Error('broken');
    }
    override update() {
      throw new Error('broken');
    }
  }
  const node = new Node();
  node.addComponent(new Faulty('faulty'));
  scene.addChild(node);
  scene.addChild(witness('next'));
  director.step(0.1);
  director.step(0);
  expect(taken()).toBe('show faulty, load next, show next, start faulty, start next, update next, update next');
  // One error from `onLoad` and one from `update`: the second frame's failure is the same one
  // again and isn't logged.
  expect(error).toHaveBeenCalledTimes(2);
  error.mockRestore();
});

test('a node may leave its parent while it is being hidden', () => {
  const other = scene.addChild(new Node('other'));
  const node = new Node('node');
  class Leaver extends Component {
    override onDisable() {
      this.node.removeFromParent();
    }
  }
  node.addComponent(new Leaver());
  // Order -1 puts the node before `other`. If the outer removal went on after the inner one,
  // `indexOf` would give -1 and `splice` would take out the last child, `other`.
  scene.addChild(node, -1);
  node.removeFromParent();
  expect(scene.children).toEqual([other]);
});

test('children are sorted by their order number, then by when they were added', () => {
  const names = () => scene.children.map(({ name }) => name).join('');
  for (const [name, order] of [
    ['a', 0],
    ['b', 100],
    ['c', 0],
    ['d', -1],
    ['e', 100],
  ] as const)
    scene.addChild(new Node(name), order);
  expect(names()).toBe('dacbe');
  // A changed order inserts the node anew, behind those with an equal number: `a` lands after `b`
  // and `e`.
  scene.getChild('a')!.order = 100;
  expect(names()).toBe('dcbea');
});

test('a point converted to the world and back is the same', () => {
  const outer = scene.addChild(new Node().setPosition(100, 50));
  outer.angle = 90;
  outer.scale = 2;
  const inner = outer.addChild(new Node().setPosition(10, 0).setSize(20, 10));
  const world = inner.toWorld({ x: 5, y: 0 });
  // (5, 0) moves to (15, 0) in `outer`, doubles to (30, 0), turns to (0, 30) and ends at (100,
  // 80). Rounding hides the tiny error of the cosine of 90 degrees.
  expect([world.x, world.y].map(Math.round)).toEqual([100, 80]);
  expect(inner.toLocal(world).x).toBeCloseTo(5);
  const { x, y, width, height } = inner.worldBox();
  expect([x, y, width, height].map(Math.round)).toEqual([90, 50, 20, 40]);
});

test('actions pause outside the scene and end with their node', () => {
  const node = new Node();
  let rounds = 0;
  const count = () => {
    rounds++;
  };
  node.runAction(forever(sequence(wait(1), call(count))));
  director.step(5);
  expect(rounds).toBe(0);
  scene.addChild(node);
  director.step(2.5);
  expect(rounds).toBe(2);
  node.removeFromParent();
  director.step(5);
  scene.addChild(node);
  // The half second left over from the 2.5 was kept while the node was out, so another half
  // completes the third round.
  director.step(0.5);
  expect(rounds).toBe(3);
  node.destroy();
  director.step(5);
  expect(rounds).toBe(3);
});
