/*
 * Plays fingers and wheel turns into the shared `touches` dispatcher and checks which nodes hear
 * of them. Before each test a new scene is run and `events` is emptied; listeners made by `square`
 * write into it, and `taken` reads and empties it, so an expectation covers what came since the
 * last reading. Delays and gliding advance through `director.step`. The dispatcher outlives a
 * test, so a finger has to be lifted or cancelled before the next one begins.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { director } from './director';
import { log } from './log';
import { Node } from './node';
import { type TouchListener, touches } from './touch';
import { Button } from './widgets/button';
import { ScrollView } from './widgets/scrollView';

const events: string[] = [];
const taken = () => events.splice(0).join(', ');

let scene: Node;
beforeEach(() => {
  // With the anchor in the corner, the positions of the scene's children are the same numbers as
  // the touches' coordinates.
  scene = new Node('scene').setSize(1080, 1920).setAnchor(0, 0);
  director.runScene(scene);
  events.length = 0;
});

/** A square of 100 that records its events. */
function square(name: string, x: number, parent = scene, options: TouchListener = {}) {
  // Positions mean the middle: with x = 100 the square reaches from 50 to 150 both ways.
  const node = parent.addChild(new Node(name).setPosition(x, 100).setSize(100, 100));
  const record = (kind: string) => () => void events.push(`${name} ${kind}`);
  // The options come last, so a test can replace a recorder, for example with a `start` that
  // throws.
  node.touchListeners.push({ start: record('start'), end: record('end'), cancel: record('cancel'), ...options });
  return node;
}

test('a node that fills the screen also gets the taps beyond it, on tall phones', () => {
  const dim = scene.addChild(new Node().setPosition(540, 960).setSize(1080, 1920));
  const closed = vi.fn();
  dim.touchListeners.push({ end: closed });
  // 2100 is above the node's upper edge at 1920. `isUnder` clamps the point to the view before it
  // asks the node.
  touches.start(1, 540, 2100);
  touches.end(1, 540, 2100);
  expect(closed).toHaveBeenCalledOnce();
});

test('the topmost node keeps a touch, unless it lets it pass', () => {
  square('below', 100);
  const above = square('above', 100);
  touches.start(1, 100, 100);
  touches.end(1, 100, 100);
  expect(taken()).toBe('above start, above end');
  // Listeners are collected when a finger comes down, so this counts from the next `start` on.
  above.touchListeners[0]!.passes = true;
  touches.start(1, 100, 100);
  // 400 is outside both squares, so both get `cancel` instead of `end`, the upper one first.
  touches.end(1, 400, 100);
  expect(taken()).toBe('above start, below start, above cancel, below cancel');
  above.active = false;
  touches.start(1, 100, 100);
  touches.cancelAll();
  expect(taken()).toBe('below start, below cancel');
});

test('a finger beside a small control hits it, unless it hits another one', () => {
  square('field', 100).setSize(400, 200);
  for (const [name, x] of [
    ['minus', 100],
    ['plus', 160],
  ] as const)
    scene
      .addChild(new Node(name).setPosition(x, 100).setSize(44, 44))
      .addComponent(new Button(() => events.push(name)));
  // Minus covers 78 to 122 across, plus 138 to 182. The first tap is 18 above minus and the fourth
  // 18 beside plus: no control lies right under them, so the second search, with `reach`, finds
  // one. At 121 minus wins although plus lies on top, because the search without `reach` comes
  // first. 210 is too far from plus, which leaves the field.
  for (const [x, y] of [
    [100, 140],
    [121, 100],
    [139, 100],
    [200, 100],
    [210, 100],
  ] as const) {
    touches.start(1, x, y);
    touches.end(1, x, y);
  }
  expect(taken()).toBe('minus, minus, plus, plus, field start, field end');
});

test('each finger is followed on its own', () => {
  const moves: [number, number][] = [];
  square('left', 100, scene, { move: ({ dx, dy }) => moves.push([dx, dy]) });
  square('right', 300);
  touches.start(1, 100, 100);
  touches.start(2, 300, 100);
  touches.move(1, 110, 105);
  // The finger has left the square, but keeps sending its moves to the listeners it had at the
  // start. Where it is lifted decides between `end` and `cancel`.
  touches.move(1, 500, 105);
  touches.end(2, 300, 100);
  touches.end(1, 100, 100);
  expect(taken()).toBe('left start, right start, right end, left end');
  expect(moves).toEqual([
    [10, 5],
    [390, 0],
  ]);
});

test('an error in a listener does not keep the touch from the others', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  square('below', 100);
  square('above', 100, scene, {
    passes: true,
    start() {
      throw new Error('broken');
    },
  });
  touches.start(1, 100, 100);
  touches.cancelAll();
  // The listener that threw still holds the finger, and therefore gets its `cancel`.
  expect(taken()).toBe('below start, above cancel, below cancel');
  expect(error).toHaveBeenCalledOnce();
  error.mockRestore();
});

test('a list takes the finger from its rows once it is dragged, and glides back to its end', () => {
  const clicked = vi.fn();
  const content = new Node('content').setSize(300, 1000).setAnchor(0.5, 1);
  const list = new ScrollView(content);
  const frame = new Node('list').setSize(300, 300).setPosition(500, 500);
  frame.addChild(content);
  frame.addComponent(list);
  const row = content.addChild(new Node('row').setSize(300, 100).setPosition(0, -50));
  row.addComponent(new Button(clicked));
  scene.addChild(frame);
  list.scrollToTop();
  // The content hangs from its top edge, and the frame's top is 150 above its middle. The row's
  // middle is then at 500 + 150 - 50 = 600, where the taps go.
  expect(content.y).toBe(150);

  // A thumb rolls while it taps: 8 pixels of a phone are 22 here.
  touches.start(1, 500, 600);
  touches.move(1, 500, 622);
  touches.end(1, 500, 622);
  expect(clicked).toHaveBeenCalledOnce();

  touches.start(1, 500, 600);
  for (let y = 600; y <= 1000; y += 40) {
    touches.move(1, 500, y);
    director.step(1 / 60);
  }
  expect(list.isDragging).toBe(true);
  touches.end(1, 500, 1000);
  // Still one click: the list stole the finger when the drag began, so the button got a `cancel`.
  expect(clicked).toHaveBeenCalledOnce();
  expect(content.y).toBeGreaterThan(500);
  // A tap on the gliding list stops it only while the finger is down.
  for (let i = 0; i < 10; i++) director.step(1 / 60);
  touches.start(1, 500, 600);
  touches.end(1, 500, 600);
  for (let i = 0; i < 600; i++) director.step(1 / 60);
  // The end of the list: the content's lower edge meets the frame's, at 1000 - 150.
  expect(content.y).toBe(850);

  touches.start(1, 500, 600);
  touches.move(1, 500, 300);
  touches.end(1, 500, 300);
  expect(content.y).toBeGreaterThan(540);
  // A row that is cut off gets no touch.
  content.y = 400;
  touches.start(1, 500, 700);
  touches.end(1, 500, 700);
  expect(clicked).toHaveBeenCalledOnce();
});

test('a disabled button still covers what lies below, and a pressed one returns to its looks', () => {
  square('below', 100);
  const node = scene.addChild(new Node().setPosition(100, 100).setSize(100, 100));
  // Uncommon looks, so that a button which returns to a scale of 1 or to white would be noticed.
  // The quick taps would add up any error that a press leaves behind.
  Object.assign(node, { scaleX: -2, scaleY: 2, color: 0x7d7d7d });
  const button = node.addComponent(new Button());
  for (let i = 0; i < 5; i++) {
    touches.start(1, 100, 100);
    director.step(0.05);
    touches.end(1, 100, 100);
    director.step(0.02);
  }
  director.step(1);
  const looks = () => [node.scaleX, node.scaleY, node.color];
  expect(looks()).toEqual([-2, 2, 0x7d7d7d]);
  // Also if it is hidden under the finger.
  touches.start(1, 100, 100);
  director.step(0.1);
  // `send` skips nodes that aren't live, so the button gets neither `end` nor `cancel` and has to
  // find its looks again without them.
  node.active = false;
  touches.end(1, 100, 100);
  node.active = true;
  director.step(1);
  expect(looks()).toEqual([-2, 2, 0x7d7d7d]);
  button.interactable = false;
  touches.start(1, 100, 100);
  touches.end(1, 100, 100);
  // Nothing was read before, so this covers the whole test: the square below heard none of the
  // taps, whether the button was enabled or not.
  expect(taken()).toBe('');
});

test('what has just appeared under a finger ignores it, unless it follows a finger that stays down', () => {
  square('sky', 100, scene, { late: true });
  const button = square('button', 100);
  const press = () => {
    touches.pause();
    // While paused, the dispatcher only notes the finger's place, and `move` updates it. The late
    // start therefore happens at 100, over the squares, and not at 400.
    touches.start(1, 400, 100);
    touches.move(1, 100, 100);
    director.step(0.2);
    expect(taken()).toBe('');
    // Now 0.4 seconds have passed, more than the reaction time of 0.3, so the noted finger starts
    // late.
    director.step(0.2);
    const begun = taken();
    touches.end(1, 100, 100);
    return [begun, taken()];
  };
  // The button keeps the touch from the sky, too.
  expect(press()).toEqual(['', '']);
  button.active = false;
  expect(press()).toEqual(['sky start', 'sky end']);
  touches.pause();
  touches.start(1, 100, 100);
  // Lifting the finger drops its note, so no late start follows when the pause is over.
  touches.end(1, 100, 100);
  director.step(0.4);
  expect(taken()).toBe('');
});

test('a tap on a gliding list only stops it, and of several fingers only the first that drags moves it', () => {
  const content = new Node('content').setSize(100, 5000).setAnchor(0.5, 1);
  const row = square('row', 0, content);
  row.setPosition(0, -2500).setSize(100, 5000);
  const frame = scene.addChild(new Node('frame').setSize(100, 400).setPosition(500, 500));
  frame.addChild(content).setPosition(0, 200);
  frame.addComponent(new ScrollView(content));
  const swipe = (...fingers: number[]) => {
    for (const finger of fingers) touches.start(finger, 500, 400);
    const from = content.y;
    for (let y = 420; y <= 600; y += 20) {
      for (const finger of fingers) touches.move(finger, 500, y);
      director.step(1 / 60);
    }
    // Measured before the fingers lift, so that gliding afterwards doesn't count.
    const way = content.y - from;
    for (const finger of fingers) touches.end(finger, 500, 600);
    return way;
  };
  const alone = swipe(1);
  director.step(1 / 60);
  taken();
  touches.start(1, 500, 500);
  touches.end(1, 500, 500);
  // The row lies deeper and hears `start` first. Then the list steals the finger, which sends the
  // row a `cancel`.
  expect(taken()).toBe('row start, row cancel');
  // If both fingers moved the list, it would go about twice as far.
  expect(swipe(1, 2)).toBeCloseTo(alone);
  // The row moves along under both fingers, but neither presses it.
  expect(taken()).not.toContain('row end');
  // Like a cracked corner of the screen, this finger never lifts.
  touches.start(3, 500, 400);
  expect(swipe(1, 2)).toBeCloseTo(alone);
  // A list that is hidden under a finger forgets it.
  touches.start(1, 500, 400);
  frame.active = false;
  // The hidden list doesn't hear of this, so it must have dropped the finger by itself, or finger
  // 2 could not drag it below.
  touches.end(1, 500, 400);
  frame.active = true;
  director.step(1);
  expect(swipe(2)).toBeCloseTo(alone);
  // Finger 3 is still down.
  touches.cancelAll();
});

test('the wheel moves the list under it, within its ends, also over a row, but not beneath a popup', () => {
  const listOf = (y: number, options = {}) => {
    const content = new Node('content').setSize(1000, 1000).setAnchor(0, 1);
    square('row', 50, content).setPosition(50, -50);
    const frame = scene.addChild(new Node('list').setSize(300, 300).setPosition(500, y));
    frame.addChild(content);
    frame.addComponent(new ScrollView(content, options)).scrollTo(0);
    return content;
  };
  const rest = () => {
    for (let i = 0; i < 30; i++) director.step(1 / 60);
  };
  const down = listOf(500);
  const across = listOf(1500, { horizontal: true, vertical: false });
  // Notches that come faster than the list moves add up.
  for (let notch = 0; notch < 3; notch++) touches.wheel(370, 600, 0, 100);
  touches.wheel(370, 1500, 0, 100);
  rest();
  // Three notches bring 150 to 450. The other list can't move up or down, so the same wheel moves
  // it sideways, from -150 to -250.
  expect([down.y, across.x]).toEqual([450, -250]);
  touches.wheel(370, 600, 0, 5000);
  rest();
  expect(down.y).toBe(850);
  square('popup', 500).setPosition(500, 500).setSize(1000, 1000);
  // The popup has no `wheel` either, but it keeps the point from the list, so nobody is found.
  touches.wheel(370, 600, 0, -100);
  rest();
  expect([down.y, taken()]).toEqual([850, '']);
});
