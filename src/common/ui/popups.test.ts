/*
 * Tests popups, tips, dialogs and menus on a real node tree, with time moved by `director.step`
 * instead of waiting. Each test starts on an empty scene, opens something through the public
 * functions, steps past a known duration and looks at the tree. Several durations follow from the
 * constants in `screens.ts`, so a change there can shift the steps needed here.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { showTimetips, showWindow, showWindow3 } from '~/app/outside/dialogs';
import { POP_LAYER_ZORDER } from '~/config/state';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { touches } from '~/engine/touch';
import { BlockInput } from '~/engine/widgets/blockInput';
import { Button } from '~/engine/widgets/button';
import { PurcharseConfig } from '~/platform/payment/PurcharseConfig';
import { AudioManager } from '../audio/AudioManager';
import { node, row } from '../widget/kit';
import { menuPopAnim } from '../widget/menuAnims';
import { goBack, WAYS } from './back';
import { OneByOne } from './OneByOne';
import { PopupBaseLayer } from './PopupBaseLayer';
import '~/app/program';
import { prefabNames, prefabOf, showPopNormalWindow, showRewardLayer, showTips } from './screens';
import { popNormalWindow } from './tips/popNormalWindow';
import { prefabs_tips } from './tips/prefabs_tips';

class Popup extends PopupBaseLayer {}

// A new scene also drops the tips and popups that the test before left open.
beforeEach(() => director.runScene(new Node('scene')));
test('a popup plays its opening whatever its own onLoad does, and can have another animation and sound', () => {
  const playEffect = vi.spyOn(AudioManager, 'playEffect').mockReturnValue(undefined as never);
  class Own extends Popup {
    override isAni = true;
    override openingSound = 'audio/store';
    override onLoad() {}
  }
  // `addChild` comes before `addComponent`, so the popup starts in a running scene. The scale is
  // read without a step between: with `isAni` the panel has just begun at 0.3, without it the
  // panel is at 1.
  const scales = [new Popup(), new Own()].map((popup) => {
    const panel = node({ name: 'panel' });
    director.scene!.addChild(node({}, panel)).addComponent(popup);
    return panel.scale;
  });
  expect(scales).toEqual([1, 0.3]);
  expect(playEffect.mock.calls).toEqual([['audio/open'], ['audio/store']]);
  playEffect.mockRestore();
});

test("the phone's back key closes every popup, or it would leave the game", () => {
  PurcharseConfig.init();
  const isPage = (node: Node) => Boolean(node.getChild('dim'));
  /** The nodes of a page, without the pages that open on it. */
  const nodesOf = (page: Node): Node[] =>
    page.children.filter((child) => !isPage(child)).flatMap((child) => [child, ...nodesOf(child)]);
  const pagesIn = (node: Node): Node[] => [...(isPage(node) ? [node] : []), ...node.children.flatMap(pagesIn)];
  const isStuck = (page: Node) => {
    const buttons = nodesOf(page).filter((node) => node.getComponent(Button));
    // A page without buttons closes by itself.
    return buttons.length > 0 && !buttons.some(({ name }) => WAYS.includes(name));
  };
  // Goes through each registered prefab, so a new screen is covered as soon as it is registered.
  // It fails if a page has buttons but none with a name from `WAYS`.
  const stuck = prefabNames().filter((name) => pagesIn(prefabOf(name)!.build().node).some(isStuck));
  expect(stuck).toEqual([]);
});

test('the back key does nothing while something covers every way back, and leaves the game only where there is none', () => {
  const scene = director.scene!.setSize(1080, 1920).setAnchor(0, 0);
  const clicked = vi.fn();
  const place = { x: 540, y: 960, width: 100, height: 100 };
  scene.addChild(node({ ...place, name: 'close' })).addComponent(new Button(clicked));
  // Added after the button and as large as the scene, so it lies over the button completely.
  const result = scene.addChild(node({ ...place, width: 1080, height: 1920 }));
  result.addComponent(new BlockInput());
  director.step(1);
  // True means the key was dealt with, although nothing was clicked; false lets the caller leave
  // the game.
  expect([goBack(), clicked.mock.calls.length]).toEqual([true, 0]);
  // A form that must be filled in can't be closed, but the player can leave.
  const form = result.addComponent(new Popup());
  form.mustStay = true;
  director.step(1);
  expect([goBack(), clicked.mock.calls.length]).toEqual([false, 0]);
  result.destroy();
  director.step(1);
  expect([goBack(), clicked.mock.calls.length]).toEqual([true, 1]);
  scene.removeAllChildren();
  director.step(1);
  expect(goBack()).toBe(false);
});

test('popups that open by themselves wait until no other one is open', () => {
  const scene = director.scene!;
  const hall = scene.addChild(new Node('Canvas'));
  const owner = hall.addComponent(new Popup());
  const opened: string[] = [];
  const turn = (name: string, isDue = true) => ({
    isDue: () => isDue,
    open: (over: Node) => {
      opened.push(name);
      over.addChild(new Node(name), POP_LAYER_ZORDER);
    },
  });
  const queue = new OneByOne(owner);
  // The second turn isn't due, so it must be skipped without holding up those behind it.
  queue.begin([turn('first'), turn('never', false), turn('second'), turn('third')]);
  director.step(1);
  expect(opened).toEqual(['first']);
  // Stands on the scene instead of the owner's node, and comes before 'first' goes, so that there
  // is no moment without a popup. The queue must heed popups in both places.
  scene.addChild(new Node('reward'), POP_LAYER_ZORDER);
  hall.getChild('first')!.destroy();
  director.step(1);
  expect(opened).toEqual(['first']);
  scene.getChild('reward')!.destroy();
  director.step(1);
  // Still waiting, because 'third' has not had its turn; `end` then drops it, and closing 'second'
  // opens nothing more.
  expect([opened.at(-1), queue.isWaiting]).toEqual(['second', true]);
  queue.end();
  hall.getChild('second')!.destroy();
  director.step(1);
  expect([opened.length, queue.isWaiting]).toEqual([2, false]);
});

const shown = () => director.scene!.getComponentsInChildren(prefabs_tips).map((tip) => tip.m_label.text);

test('a refusal without a text still shows a tip', () => {
  showTips('');
  expect(shown()).toEqual(['操作失败，请稍后重试！']);
  // The tip lasts 0.2 + 0.1 + 3 seconds: its 11 characters would need only 11 / 8, so the default
  // of 3 wins. A step of 4 outlasts it.
  director.step(4);
});

test('a tip counts its seconds down', () => {
  showTimetips('ready ', 1);
  const seen = [shown()];
  for (let second = 0; second < 2; second++) {
    director.step(1);
    seen.push(shown());
  }
  // Zero is shown for a full second before the tip goes, so a count of 1 takes two seconds.
  expect(seen).toEqual([['ready 1s'], ['ready 0s'], []]);
});

test('a dialog closes with its button, unless it is of the kind that the callback can keep open', () => {
  const windows = () => director.scene!.getComponentsInChildren(popNormalWindow);
  // Both callbacks return 1000, which only `showWindow3` heeds. `showWindow` comes first and
  // leaves no window, so index 0 is the right one in both rounds.
  for (const [show, left] of [
    [showWindow, 0],
    [showWindow3, 1],
  ] as const) {
    show('sure?', () => 1000);
    windows()[0]!.onClicOk();
    director.step(0.1);
    expect(windows().length).toBe(left);
  }
});

test('the reward popup reports its end, even if its scene is replaced', () => {
  const end = vi.fn();
  const goods = [{ goodsID: 1001, goodsCount: 5 }];
  showRewardLayer(goods, end);
  // The popup closes by itself after about 5 seconds: not yet at 4.9, but at 5.1.
  director.step(4.9);
  expect(end).not.toBeCalled();
  director.step(0.2);
  expect(end).toBeCalledTimes(1);
  showRewardLayer(goods, end);
  // `runScene` is called directly because `loadScene` would carry the reward popup over to the
  // next scene. Here it goes with the old one and must still report, which makes the second call.
  director.runScene(new Node('next'));
  expect(end).toBeCalledTimes(2);
});

test('a long message scrolls, and leaves its buttons on the screen', () => {
  const message = (lines: number) => {
    showPopNormalWindow({ contentText: '很长的消息'.repeat(30 * lines), rightBtnText: '确定' });
    // The window of the previous message is still open, so the newest is taken from the end.
    const { m_okBtn, m_label, m_scroll } = director.scene!.getComponentsInChildren(popNormalWindow).at(-1)!;
    director.step(0.1);
    const { y } = m_okBtn.node.toWorld();
    return [y > 0, m_label.node.height > m_scroll.node.height];
  };
  // The text has 5 characters, so these are 150 and 3000 of them: the first fits its scroll area,
  // the second is higher. In both cases the button stays above the lower edge.
  expect([message(1), message(20)]).toEqual([
    [true, false],
    [true, true],
  ]);
});

test('a menu unfolds and folds; leaving its scene on the way blocks no other menu', () => {
  const item = () => {
    const made = node({ width: 50, height: 50 });
    made.addComponent(new Button());
    return made;
  };
  const items = () => [item(), item(), item()];
  const menu = () => director.scene!.addChild(row({ active: false, gap: 10 }, ...items()));
  const play = (seconds: number) => {
    // Steps in single frames, as in play, so that a touch can fall in the middle of the animation.
    for (let frame = 0; frame < 60 * seconds; frame++) director.step(1 / 60);
  };
  const first = menu();
  menuPopAnim(first);
  // A call while the menu is still unfolding must be ignored, or it would fold the menu again.
  menuPopAnim(first);
  // A finger that presses an item while it grows doesn't stop it.
  play(0.3);
  touches.start(1, 0, 0);
  expect(first.children[1]!.scale).toBeLessThan(1);
  play(0.1);
  touches.end(1, 0, 0);
  play(1);
  // Items of 50 with a gap of 10 lie 60 apart around the middle, fully opaque and at full size.
  const unfolded = [-60, 0, 60].map((x) => [x, 255, 1]);
  const shown = () => first.children.map(({ x, opacity, scale }) => [x, opacity, scale]);
  expect([first.active, shown()]).toEqual([true, unfolded]);
  menuPopAnim(first);
  play(1);
  expect(first.active).toBe(false);
  menuPopAnim(first);
  play(1);
  expect(shown()).toEqual(unfolded);
  menuPopAnim(first);
  // The scene goes while the menu is folding, so that animation never finishes. Whatever marks a
  // menu as busy must not outlive it, or `second` would stay closed.
  director.runScene(new Node('next'));
  director.step(1);
  const second = menu();
  menuPopAnim(second);
  expect(second.active).toBe(true);
});

test('when the last tip goes, one that stays for good shows again, and a tip that is a number goes as well', () => {
  // Older tips stay in the tree with opacity 0, so only the visible ones count here.
  const shown = () =>
    director
      .scene!.getComponentsInChildren(prefabs_tips)
      .filter(({ node }) => node.opacity > 0)
      .map(({ m_label }) => m_label.text);
  // More than 10 seconds makes this tip a lasting one, which is what lets it come back.
  showTips('请重启游戏', 99999);
  showTips('再按一次返回键退出游戏');
  // A refusal from outside may have any type.
  showTips(404 as never as string);
  expect(shown()).toEqual(['404']);
  for (let second = 0; second < 4; second++) director.step(1);
  expect(shown()).toEqual(['请重启游戏']);
  // A short tip doesn't bring an outdated one back.
  showTips('兑换中...');
  showTips('领取成功', 1);
  // The newer tip ends after 1.3 seconds, while the older lives for 3.3 and stays hidden. As the
  // newest one left isn't lasting, nothing is shown again, not even the restart notice.
  for (let second = 0; second < 2; second++) director.step(1);
  expect(shown()).toEqual([]);
});
