/*
 * Builds small trees of nodes in code, puts widgets on them, and reads back the sizes, places,
 * text runs and reports that result. A fresh scene is handed to the director before each test, and
 * tests that need time to pass call `director.step` with a number of seconds. Texts are measured
 * on nodes outside the scene, since they are set as soon as the component is added. `textOf` and
 * `boxes` are the shared helpers: one flattens a text to a string, the other makes a laid-out row,
 * column or grid.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { director } from '../director';
import { log } from '../log';
import { Node } from '../node';
import { Label } from './label';
import { Layout, type LayoutOptions } from './layout';
import { ProgressBar } from './progressBar';
import { plain, RichText } from './richText';
import { ScrollView } from './scrollView';
import { defineAnimations, Skeleton } from './skeleton';
import { Toggle } from './toggle';

let scene: Node;
beforeEach(() => {
  scene = new Node();
  director.runScene(scene);
});

/**
 * Joins the runs with a bar, so that a place where the text was split shows up in the compared
 * string.
 */
const textOf = (text: Label | RichText) => text.block.runs.map((run) => run.text).join('|');

// Each row holds the markup, the joined runs and one colour for each run; `undefined` means that
// the run sets none, and empty text has no runs at all.
test.each<[string, string, string, (number | undefined)[]]>([
  ['colours', '得<color=#ff0000>5</color>币', '得|5|币', [undefined, 0xff0000, undefined]],
  ['the short closing tag', '<color=#ff0000>a</c>b', 'a|b', [0xff0000, undefined]],
  ['tags closed in the wrong order', '<color=#ff0000><size=20>_倍</color>x', '_倍|x', [0xff0000, undefined]],
  ['tags never closed or opened', '</size><color=00ff00>a', 'a', [0x00ff00]],
  ['unknown tags', '<script>a</b> <3', '<script>a</b> <3', [undefined]],
  ['text from outside', plain('<color=#ff0000>me'), '<\u200bcolor=#ff0000>me', [undefined]],
  ['nothing', '', '', []],
])('rich text shows %s', (_, markup, text, colors) => {
  const rich = new Node().addComponent(new RichText(markup));
  expect(textOf(rich)).toBe(text);
  expect(rich.block.runs.map(({ style }) => style.color)).toEqual(colors);
});

test('a node takes the size of its text at once', () => {
  const node = new Node();
  const label = node.addComponent(new Label('四个汉字', { size: 30, lineHeight: 40 }));
  // Four signs of 30 make 120; the height is the line height, not the letter size.
  expect([node.width, node.height]).toEqual([120, 40]);
  label.style = { wrap: 90 };
  // Only three signs of 30 fit into 90, so the fourth makes a second line of 40. Size and line
  // height stay, because the setter merges.
  expect([textOf(label), node.width, node.height]).toEqual(['四个汉|字', 90, 80]);
  // No line begins with a closing mark; a word too long for any line is broken.
  label.text = '一二三，a'.concat('b'.repeat(9));
  // 三 would still fit on the first line, but the comma would then begin the second, so both move
  // down together.
  expect(textOf(label)).toBe('一二|三，a|bbbbb|bbbb');
  // `wrap` has to be named here: the setter merges, so leaving it out would keep the 90.
  label.style = { wrap: undefined, fit: 60 };
  label.text = '四个汉字';
  // At size 30 the text is 120 wide, so fitting it into 60 halves the letters to 15, while the
  // line height stays 40.
  expect([node.width, node.height, label.block.runs[0]!.style.size]).toEqual([60, 40, 15]);
  label.text = 'a\n\nb';
  // The empty line in the middle counts: three lines of 40.
  expect(node.height).toBe(120);
});

test('letters that are wider than their line are still shown, and an emoji stays whole', () => {
  // The emoji takes two UTF-16 units, so a break at any index could cut it in half. The limit of 5
  // tempts the code to break everywhere.
  const label = new Node().addComponent(new Label('a😀b', { size: 30, wrap: 5 }));
  expect(textOf(label)).toBe('a😀b');
});

test('the pieces of a line share a baseline, and the largest letters set its height', () => {
  const rich = new Node().addComponent(new RichText('小<size=80>大</size><br/>下', { size: 20 }));
  const [small, large, below] = rich.block.runs;
  expect(small!.y).toBe(large!.y);
  expect(below!.y).toBeGreaterThan(112);
  // The width is 20 + 80. The height is 1.4 times each line's largest letters: 112 + 28.
  expect([rich.node.width, rich.node.height]).toEqual([100, 140]);
});

/**
 * Children are 20 high and exist before the layout is added. Places can be read on return, without
 * a step.
 */
const boxes = (layout: LayoutOptions, ...widths: number[]) => {
  const node = new Node().setSize(300, 100);
  for (const width of widths) node.addChild(new Node().setSize(width, 20));
  node.addComponent(new Layout(layout));
  return scene.addChild(node);
};

// Places are centres, measured from the middle of the parent with y upwards. In the first row 20 +
// 10 + 40 gives 70, so the left edge is at -35 and the centres are at -25 and 15. In the column
// the left edge is -150, and padding 5 plus half of 20 gives -135.
test.each<[string, LayoutOptions, number[], [x: number, y: number][], [width: number, height: number]]>([
  [
    'a row grows with its children',
    { direction: 'row', gap: 10 },
    [20, 40],
    [
      [-25, 0],
      [15, 0],
    ],
    [70, 100],
  ],
  ['a row as high as its highest child', { direction: 'row', hug: true, padding: 5 }, [20], [[0, 0]], [30, 30]],
  [
    'a packed row keeps its width',
    { direction: 'row', pack: 'end' },
    [20, 40],
    [
      [100, 0],
      [130, 0],
    ],
    [300, 100],
  ],
  [
    'a column',
    { direction: 'column', padding: 5, align: 'start' },
    [20, 40],
    [
      [-135, 10],
      [-125, -10],
    ],
    [300, 50],
  ],
  [
    'a grid',
    { direction: 'grid', columns: 2, align: 'center' },
    [20, 20, 20],
    [
      [-10, 10],
      [10, 10],
      [0, -10],
    ],
    [300, 40],
  ],
])('%s', (_, options, widths, places, size) => {
  const node = boxes(options, ...widths);
  expect(node.children.map(({ x, y }) => [x, y])).toEqual(places);
  expect([node.width, node.height]).toEqual(size);
});

test('a row closes the gap of a hidden child, and does not move for a scaled one', () => {
  const node = boxes({ direction: 'row', gap: 10 }, 20, 40, 20);
  node.children[1]!.scale = 0.9;
  director.step(0.1);
  // The row is 100 wide, so the last centre is at 50 - 10. Counting the scaled child as 36 would
  // shift it.
  expect(node.children[2]!.x).toBe(40);
  node.children[1]!.active = false;
  director.step(0.1);
  expect([node.width, node.children[2]!.x]).toEqual([50, 15]);
});

test('a new child takes the place of a removed one of the same size', () => {
  const node = boxes({ direction: 'row', gap: 10 }, 20, 40);
  node.children[1]!.removeFromParent();
  // Number and sizes of the children are as before, so a layout that compared just these would
  // leave the new child unplaced.
  const child = node.addChild(new Node().setSize(40, 20));
  director.step(0.1);
  expect(child.x).toBe(15);
});

test('a list that gets shorter still fills its view in the same frame', () => {
  const rows = (count: number) => Array.from({ length: count }, () => new Node().setSize(100, 50));
  const inner = new Node().setSize(100, 0);
  inner.addComponent(new Layout({ direction: 'column' }));
  const content = new Node('content').setSize(100, 0).setAnchor(0.5, 1);
  content.addChild(inner);
  content.addComponent(new Layout({ direction: 'column' }));
  const list = new ScrollView(content);
  const frame = new Node().setSize(100, 200);
  frame.addChild(content);
  frame.addComponent(list);
  scene.addChild(frame);
  // The single step has to carry the new height from the rows through both layouts to the scroll
  // view.
  const show = (count: number) => {
    inner.removeAllChildren();
    for (const row of rows(count)) inner.addChild(row);
    director.step(1 / 60);
  };
  show(20);
  list.scrollToBottom();
  // The view's top is at 100 and its height is 200, so the end of 1000 is reached at 100 + 1000 -
  // 200.
  expect(content.y).toBe(900);
  show(6);
  // Six rows make 300, which lowers the furthest scroll position to 100 + 300 - 200.
  expect([content.height, content.y]).toEqual([300, 200]);
  show(20);
  expect(content.y).toBe(200);
  list.scrollToBottom(1);
  // The list shrinks while the one-second scroll still runs. Its 100 fit into the view, so the
  // content must rest at the top, 100, and the scroll must not pull it away.
  show(2);
  director.step(0.5);
  expect(content.y).toBe(100);
});

test('progress takes any number', () => {
  const progress = Object.assign(new ProgressBar(), { bar: new Node(), fullWidth: 200 });
  // The last share is NaN, which has to count as 0; 7 and -1 are held to the ends of the range.
  const widths = [0.5, 7, -1, 0 / 0].map((share) => {
    progress.progress = share;
    return progress.bar.width;
  });
  expect(widths).toEqual([100, 200, 0, 0]);
});

test('of the toggles in a group only one is on', () => {
  const group = [new Toggle(), new Toggle()];
  for (const toggle of group) toggle.group = group;
  group[0]!.isChecked = true;
  group[1]!.toggle();
  // A second tap on the one that is on does nothing in a group, so it can't leave the group with
  // none on.
  group[1]!.toggle();
  expect(group.map(({ isChecked }) => isChecked)).toEqual([false, true]);
});

test('an animation reports its events and its end, a missing one its end', () => {
  const warn = vi.spyOn(log, 'warn').mockImplementation(() => {});
  defineAnimations({
    'test/box': {
      build: (rig) => ({ lid: rig.addChild(new Node()) }),
      clips: {
        open: {
          length: 1,
          events: [[0.4, 'text']],
          // Sets x outright, so the lid stands at 51 when the clip ends. That makes a missing
          // return to the rest pose visible in the next clip.
          hold:
            ({ lid }) =>
            (time) => {
              lid!.x = 50 + time;
            },
        },
        idle: {
          length: 0.5,
          hold({ lid }) {
            // Read when the clip is first held, after the skeleton has put the pieces back to
            // rest: 0, not 51.
            const { x } = lid!;
            return () => {
              lid!.x = x;
            };
          },
        },
      },
    },
  });
  const events: string[] = [];
  const play = (path: string) => {
    const skeleton = scene.addChild(new Node()).addComponent(new Skeleton(path));
    skeleton.onEvent = (event, clip) => events.push(`${clip}:${event}`);
    skeleton.onComplete = (clip) => events.push(clip);
    skeleton.setAnimation(0, 'open');
    skeleton.addAnimation(0, 'idle', true);
    return skeleton;
  };
  const skeleton = play('test/box');
  // A clip that waits in the queue moves nothing yet.
  expect(skeleton.part('lid')!.x).toBe(50);
  // About 2.17 seconds: `open` ends at 1, and `idle` ends rounds at 1.5 and 2.
  for (let i = 0; i < 130; i++) director.step(1 / 60);
  // `splice` also empties the list for the second skeleton.
  expect(events.splice(0)).toEqual(['open:text', 'open', 'idle', 'idle']);
  // The next clip begins from the rest pose.
  expect([skeleton.current(), skeleton.part('lid')!.x]).toEqual(['idle', 0]);
  // Its loop would otherwise go on reporting into the shared list.
  skeleton.node.destroy();
  play('test/none');
  for (let i = 0; i < 40; i++) director.step(1 / 60);
  expect(events).toEqual(['open']);
  warn.mockRestore();
});
