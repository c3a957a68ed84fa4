/*
 * Places colliders in a fresh scene, steps the director and reads which enter and exit events were
 * recorded. Only the groups bullet and fish are set to meet, and both sides of a pair report, the
 * bullet first.
 */
import { beforeEach, expect, test } from 'vitest';
import { Collider, colliders, type Shape } from './colliders';
import { director } from './director';
import { Node } from './node';

const box: Shape = { kind: 'box', width: 100, height: 20 };
const events: string[] = [];
/**
 * Empties the list as it reads it, so each check sees only what happened since the last one.
 */
const taken = () => events.splice(0).join(', ');

let scene: Node;
beforeEach(() => {
  scene = new Node();
  director.runScene(scene);
  colliders.meet('bullet', 'fish');
  events.length = 0;
});

function body(group: string, shape: Shape, x = 0, y = 0) {
  const node = new Node(group).setPosition(x, y);
  node.group = group;
  const collider = node.addComponent(new Collider(shape));
  const record = (kind: string) => (other: Collider) => void events.push(`${group} ${kind} ${other.node.group}`);
  Object.assign(collider, { onEnter: record('meets'), onExit: record('leaves') });
  return scene.addChild(node);
}

test('colliders that touch both get an event, once, and another one when they part', () => {
  const bullet = body('bullet', box);
  body('fish', box, 60);
  body('bullet', box, 10);
  body('other', box);
  // Both bullets reach the fish, 60 and 50 away with boxes 100 wide. They also overlap each other
  // and 'other', but no rule names those pairs.
  director.step(0.1);
  director.step(0.1);
  expect(taken()).toBe('bullet meets fish, fish meets bullet, bullet meets fish, fish meets bullet');
  bullet.x = -100;
  director.step(0.1);
  expect(taken()).toBe('bullet leaves fish, fish leaves bullet');
});

// The bullet spans -50 to 50 across and -10 to 10 up. In the two circle cases its corner (50, 10)
// decides: about 57 from the first centre, 41 from the second, against a radius of 50. The upright
// boxes overlap there and in the triangle's case, so only the exact shapes can tell.
test.each<[string, Shape, Partial<Node>, boolean]>([
  ['an upright box beside', box, { x: 90 }, true],
  ['a turned box beside', box, { x: 90, angle: 90 }, false],
  ['a mirrored and grown box', box, { x: 140, scaleX: -2 }, true],
  ['a circle whose corner would touch', { kind: 'circle', radius: 50 }, { x: 90, y: 50 }, false],
  ['a circle that touches', { kind: 'circle', radius: 50 }, { x: 90, y: 20 }, true],
  [
    'a triangle that leaves a gap',
    {
      kind: 'polygon',
      points: [
        { x: 0, y: 0 },
        { x: 100, y: 0 },
        { x: 100, y: 100 },
      ],
    },
    { x: 0, y: -70 },
    false,
  ],
])('%s', (_, shape, place, isMeeting) => {
  body('bullet', box);
  Object.assign(body('fish', shape), place);
  director.step(0.1);
  expect(events.length > 0).toBe(isMeeting);
});

test('a removed node touches nothing, even later in the same step', () => {
  const bullet = body('bullet', box);
  const first = body('fish', box);
  body('fish', box);
  // The second fish's pair was already found in this step, but its events are dropped because the
  // bullet is gone by then.
  first.getComponent(Collider)!.onEnter = () => bullet.destroy();
  director.step(0.1);
  expect(taken()).toBe('bullet meets fish');
  body('bullet', box).removeFromParent();
  director.step(0.1);
  expect(taken()).toBe('');
});
