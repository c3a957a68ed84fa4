/*
 * Tests the ranking and its advert, first with rankings that `publish` hands straight to
 * `TaskSystemInfo`, then with the server code. Until the last test `send` does nothing, so no
 * answer can interfere. The order counts: the first test needs a `TaskSystemInfo` without a
 * ranking, and later ones find the ranking that was published last.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { count } from '#server/core/statistics';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { isDayMaxTimes } from '~/common/tool/dayTimes';
import { canvas, loadScene, openPrefab } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';
import { RicherRankAdLayer } from './RicherRankAdLayer';
import { RicherRankLayer } from './RicherRankLayer';

const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
beforeAll(() => {
  loadSchemas();
  Object.assign(AccountInfo, { userId: 12345, nickName: '我' });
});

const player = (userID: number, nickName: string, mammon: number) => ({
  userID,
  nickName,
  mammon,
  faceID: 1,
  gameId: 0,
  signature: '',
  platformID: 0,
  memberOrder: 0,
  platformFace: '',
});
type Players = ReturnType<typeof player>[];
/**
 * Only two places have rewards, so the third card falls back to 0 and 0.
 */
const publish = (todayDaylist: Players, yesterDaylist: Players) =>
  TaskSystemInfo.setMammonInfo({
    todayDaylist,
    yesterDaylist,
    todayMammon: 70_000,
    yesterdayMammon: 500,
    isFinish: false,
    startTime: 0,
    endTime: new Date(2026, 0, 12).getTime() / 1000,
    rewardList: [
      { gold: 5_000_000, present: 300 },
      { gold: 0, present: 200 },
    ],
  });
const texts = (node: Node) =>
  node
    .getComponentsInChildren(Label)
    .filter((label) => label.node.isLive)
    .map(({ text }) => text);

/**
 * The IDs start at 12344, so the second one, without a name, is the player himself: ID_12345 on
 * the card, 我 in his own row. 89,999 points read 8.99万, as the number is cut and not rounded.
 */
const five = ['甲', '', '丙', '丁', '戊'].map((name, index) => player(12344 + index, name, 90_000 - index));

test('the ranking shows three cards, the others in rows, and always the player himself', () => {
  loadScene('RicherRank');
  director.step(0);
  const screen = canvas()!.getComponent(RicherRankLayer)!;
  director.step(0.1);
  // Without a ranking, `show` returns before it stores the day. This tap is therefore lost, and
  // the first ranking appears with today's tab.
  screen.onClickTap(1);
  expect(texts(screen.rankNode)).toEqual([]);

  publish(five, five.slice(2, 4));
  const shown = () => [screen.rankNode, screen.listView.node, screen.selfNode].map((node) => texts(node).join(' '));
  expect(screen.timeTipLabel.text).toBe('结束时间：2026年01月12日00:00');
  expect(shown()).toEqual([
    '甲 9万 500万 300 ID_12345 8.99万 0 200 丙 8.99万 0 0',
    '4 丁 8.99万 0 5 戊 8.99万 0',
    '2 我 7万 200',
  ]);
  // Yesterday has just two players and he isn't one of them: no third card, no rows, and no reward
  // in his own row.
  screen.onClickTap(1);
  expect(shown()).toEqual(['丙 8.99万 500万 300 丁 8.99万 0 200', '', '未上榜 我 500 暂无奖励']);
  // A later answer, as after an absence, keeps the day that was chosen.
  publish(five, []);
  // Yesterday is now empty, but the screen must not go back to today for that.
  expect(screen.tabs.map(({ isCurrent }) => isCurrent)).toEqual([false, true]);
  expect(isDayMaxTimes(AccountInfo.userId, 'richerrank_showtimes', 1)).toBe(true);
});

test("the advert shows yesterday's ranking once a day, and leads to the ranking", () => {
  publish(five, five.slice(0, 2));
  loadScene('RicherRankAdLayer');
  director.step(0);
  const advert = canvas()!.getComponent(RicherRankAdLayer)!;
  director.step(0.1);
  expect(texts(advert.rankNode)).toEqual(['甲', '9万', '500万', '300', 'ID_12345', '8.99万', '0', '200']);
  expect(isDayMaxTimes(AccountInfo.userId, 'richerrank_tiptimes', 1)).toBe(true);
  advert.onClickConfirm();
  expect([vi.mocked(openPrefab).mock.lastCall?.[0], advert.isValid]).toEqual(['RicherRank', false]);
});

test("at midnight today's ranking becomes yesterday's on the open screen, too", async () => {
  // Brings back the real `send`; without it no query would reach the server.
  send.mockRestore();
  prepare();
  connect(14);
  const { player: own } = signIn();
  const { date, now } = clock;
  const evening = new Date(date()).setHours(23, 59, 50, 0);
  // Ties the date to the engine's clock, whose seconds become milliseconds. It starts at 23:59:50,
  // so midnight comes after ten played seconds.
  clock.date = () => evening + (clock.now - now) * 1000;
  count(own, 'mammon', 999_000);

  loadScene('RicherRank');
  director.step(0);
  const screen = canvas()!.getComponent(RicherRankLayer)!;
  await play(0.5);
  const score = () => texts(screen.selfNode).slice(0, 3);
  expect(score()).toEqual(['1', own.nickName, '99.9万']);
  // Runs well past midnight without a tap or a query from the test, so the open screen has to
  // receive the new day's ranking by itself. The points then move from today to yesterday.
  await play(105);
  expect(score()).toEqual(['未上榜', own.nickName, '0']);
  screen.onClickTap(1);
  expect(score()).toEqual(['1', own.nickName, '99.9万']);
  // Ends the link to the engine's clock, so the date is the former one again.
  clock.date = date;
});
