/*
 * Tests the way of a broadcast from a server's message to the text on the line. Messages come in
 * through `arrive`, `SystemMessageInfo` keeps them by type, a `SystemMessages` component of the
 * scene takes them, and `ScrollMessageManager` queues them for the line. The tests read the text
 * on the line and move time on with `director.step`. The manager and the message store are shared
 * by all tests, while the scene and its line are new for each.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { settings } from '~/config/settings';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { RichText } from '~/engine/widgets/richText';
import { arrive } from '../../../test/help/arrive';
import { SystemMessageInfo } from '../datamodel/SystemMessageInfo';
import { CMD_HALL } from '../define/CMD_HALL';
import { broadcastBigFish, broadcastBigHB, SMT_CLOSE_ROOM, SMT_GLOBAL, SMT_TABLE_ROLL } from '../define/systemMessages';
import { HallConnection } from '../net/connections';
import { loadSchemas } from '../net/ProtoBuilder';
import { openPrefab } from '../ui/screens';
import { seekNodeByName } from '../widget/nodes';
import { broadcastLine, showScrollMessageNode } from './broadcastLine';
import { openNoticeBoard } from './noticeBoard';
import { MESSAGE_GLOBAL, ScrollMessageManager } from './ScrollMessageManager';
import { SystemMessages } from './SystemMessages';

/**
 * Kept because one test replaces this method on the shared connection; `afterEach` puts it back.
 */
const { isConnected } = HallConnection;
let scene: Node;
const shown = () => seekNodeByName(scene, 'RichText')!.getComponent(RichText)!.text;
/** Long enough for any text to leave the line. */
const next = () => director.step(20);

beforeAll(() => {
  loadSchemas();
  SystemMessageInfo.init();
});
beforeEach(() => {
  scene = new Node('scene');
  director.runScene(scene);
  scene.addChild(broadcastLine(900));
  // Only the queues need clearing here: the new line has already reset the current broadcast
  // through `setLine`.
  ScrollMessageManager.clearShowScrollMessage();
});
afterEach(() => {
  HallConnection.isConnected = isConnected;
  settings.system = 'browser';
});

test('global broadcasts interrupt the others, and all follow in order of arrival', () => {
  for (const text of ['roll 1', 'roll 2']) ScrollMessageManager.showScrollMessage(text);
  expect(shown()).toBe('roll 1');
  // The first global one outranks 'roll 1' and replaces it for good. The second has the same rank
  // as the first, so it waits.
  for (const text of ['global 1', 'global 2']) ScrollMessageManager.showScrollMessage(text, MESSAGE_GLOBAL);
  expect(shown()).toBe('global 1');
  next();
  expect(shown()).toBe('global 2');
  next();
  // The global queue is empty now, and nothing is invented in a browser, so the line is free
  // although 'roll 2' still waits. The next arrival starts the queue again, which plays its oldest
  // entry first.
  ScrollMessageManager.showScrollMessage('roll 3');
  expect(shown()).toBe('roll 2');
});

test('when many others win, only the newest wins wait, and no notice is lost', () => {
  const receive = (type: number, msg: string) => arrive(CMD_HALL.SYSTEM_MESSAGE, { type, msg });
  scene.addComponent(new SystemMessages({ leave() {} }, true));
  for (let win = 1; win <= 20; win++) {
    receive(win % 2 ? broadcastBigFish : broadcastBigHB, `win ${win}`);
    // By now 'win 1' is running and win 2 has been dropped, so the notice queues behind wins 3 to
    // 5. Later wins push those out one by one, which leaves the notice in front of wins 18 to 20.
    if (win === 5) receive(SMT_TABLE_ROLL, 'notice');
  }
  const texts: string[] = [];
  // The line keeps its last text when nothing follows, so a text that stays the same after a step
  // marks the end.
  for (; shown() !== texts.at(-1); next()) texts.push(shown());
  expect(texts).toEqual(['win 1', 'notice', 'win 18', 'win 19', 'win 20']);
});

test('a scene shows what came before it, and no urgent notice that was on a board', () => {
  settings.system = 'android';
  const urgent = (msg: string) => arrive(CMD_HALL.SYSTEM_MESSAGE, { type: SMT_GLOBAL, msg, is_urgent: 1 });
  const leave = vi.fn();
  const open = (hasNoticeBoard: boolean) => {
    scene = new Node('scene');
    director.runScene(scene);
    scene.addChild(broadcastLine(900));
    scene.addComponent(new SystemMessages({ leave }, hasNoticeBoard));
    director.step(0.1);
    return shown();
  };
  // The login has opened a board for it, which has ended with that scene.
  urgent('old');
  openNoticeBoard(new Node('login'));
  open(true);
  // One call is for the login node and one for the new scene, which has no child of that name yet.
  expect(vi.mocked(openPrefab).mock.calls.map(([name]) => name)).toEqual(['gongGao', 'gongGao']);
  director.runScene(new Node('table'));
  arrive(CMD_HALL.SYSTEM_MESSAGE, { type: SMT_TABLE_ROLL, msg: 'early' });
  expect(open(false)).toBe('early');
  // Without a notice board, an urgent message runs on the line as an ordinary broadcast. 'old'
  // doesn't appear there, because the scene with the board removed it from the store.
  urgent('new');
  next();
  expect(shown()).toBe('new');
  director.runScene(new Node('table'));
  arrive(CMD_HALL.SYSTEM_MESSAGE, { type: SMT_CLOSE_ROOM, msg: '' });
  // The first scene takes the message out of the store, so the second finds none and doesn't leave
  // again.
  for (let scenes = 0; scenes < 2; scenes++) open(true);
  expect(leave).toHaveBeenCalledOnce();
});

test('invented winners fill the line until a real broadcast replaces them', () => {
  settings.system = 'android';
  HallConnection.isConnected = () => true;
  director.step(0.6);
  expect(shown()).toContain('恭喜玩家');
  // This one waits, as it doesn't outrank the invented one that is running. If the real broadcast
  // didn't remove it from the queue, it would be played first.
  ScrollMessageManager.showInvented();
  ScrollMessageManager.showScrollMessage('real');
  expect(shown()).toBe('real');
  next();
  expect(shown()).toContain('恭喜玩家');
});

test("a server's colour codes work, and all else of its text is shown as it is, on one line", () => {
  ScrollMessageManager.showScrollMessage('[FF0000]abc[-] [ni\u202eck]\n<size=99>');
  const { runs } = seekNodeByName(scene, 'RichText')!.getComponent(RichText)!.block;
  // The zero-width space is invisible, so it is taken out before the comparison.
  expect(runs.map(({ text }) => text.replace('\u200b', ''))).toEqual(['abc', ' [nick] <size=99>']);
  expect(runs[0]!.style.color).toBe(0xff0000);
});

test('all texts run at the same pace, and wait while there is no line', () => {
  ScrollMessageManager.showScrollMessage('first');
  const line = scene.getComponentsInChildren(showScrollMessageNode)[0]!;
  const words = line.text.node;
  const start = words.x;
  director.step(1);
  expect(start - words.x).toBeCloseTo(200);
  director.runScene(new Node('red-envelope hall'));
  ScrollMessageManager.showScrollMessage('waits');
  scene = new Node('hall');
  director.runScene(scene);
  scene.addChild(broadcastLine(900));
  // A new line doesn't start the queue by itself; this arrival does, and 'waits' is ahead of it.
  ScrollMessageManager.showScrollMessage('later');
  expect(shown()).toBe('waits');
});
