/*
 * Tests the race popup without a server. `answer` feeds a ranking message to the client as if it
 * had arrived, `open` builds the popup in a fresh scene, and the tests read the labels that
 * result. The model and the spy on `send` are shared by both tests, so data from the first is
 * still there when the second opens its popup.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { buildPrefab, isCovered } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { arrive } from '../../../test/help/arrive';
import { WinRaceItem } from './WinRaceItem';

/**
 * Keeps requests from leaving the test, and lets the second test count them.
 */
const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});

beforeAll(() => {
  loadSchemas();
  TaskSystemInfo.init();
});

/**
 * Player 2 has an empty nickname, which the row must show as '--'.
 */
const user = (id: number) => ({ id, userID: id, faceID: 1, gameId: id, nickName: id === 2 ? '' : `机长${id}` });
const tier = (targetGold: number, reward: string, users: number, selfIndex = 0) => ({
  id: targetGold,
  totalNum: 20,
  curNum: users,
  targetGold,
  reward,
  selfIndex,
  userList: Array.from({ length: users }, (_, index) => user(index + 1)),
});
/**
 * By default the first tier has 13 winners with the player in third place, and the second has
 * none.
 */
const answer = (leftTime: number, list = [tier(10_000_000, '1001:20000', 13, 3), tier(100_000_000, '1003:800', 0)]) =>
  arrive(CMD_HALL.DAY_WIN_GOLD_RANKING, {
    isOpen: true,
    startTime: 0,
    endTime: 0,
    gold: 123_456,
    leftTime,
    list,
  });

/**
 * The step lets the popup load and start before a test sends its answer.
 */
function open() {
  director.runScene(new Node('scene'));
  const race = buildPrefab('WinRaceLayer')!;
  director.scene!.addChild(race.node);
  director.step(0.1);
  return race;
}
const texts = (node: Node) => node.getComponentsInChildren(Label).map(({ text }) => text);

test('each tier shows its winners in rows of six, and the rules show all rewards', () => {
  const race = open();
  // An empty list still updates the player's coins, but `show` returns before it builds tabs.
  answer(60, []);
  expect([race.myWinScoreLabel.text, texts(race.btnNode)]).toEqual(['123456', []]);
  answer(60);
  expect([texts(race.indexNode), texts(race.btnNode)]).toEqual([
    ['1000万', '2万', '名额 13/20', '1亿', '800', '名额 0/20'],
    ['1000万', '1亿'],
  ]);
  expect(texts(race.helpRewardNode)).toContain('20000');
  const names = () =>
    race.node
      .getComponentsInChildren(WinRaceItem)
      .map(({ items }) => items.filter(({ node }) => node.active).map(({ label }) => label.text));
  // 13 winners in rows of six: two full rows, and a third with one active slot.
  expect(names().map(({ length }) => length)).toEqual([6, 6, 1]);
  expect(names()[0]!.slice(0, 3)).toEqual(['机长1', '--', '机长3']);
  expect([race.countLabel.text, race.selfRankLabel.text]).toEqual(['13/20', '3']);
  race.onClickTap(1);
  expect([names(), race.selfRankLabel.text, race.emptyNode.active]).toEqual([[], '未上榜', true]);
  // A later answer, as after an absence, keeps the tier that was chosen.
  answer(60);
  // The first tier would give 13 names here, so the empty result proves that the second is still
  // chosen.
  expect(names()).toEqual([]);
  expect(isCovered()).toBe(true);
});

// Covers both sides of the request's condition. The countdown from 2 passes below zero and asks
// once; the answer with 0 seconds also runs out, but must not ask again, or the client would keep
// requesting an ended race.
test('the countdown ends at zero, and requests the next race once', () => {
  const race = open();
  answer(3725);
  expect(race.leftTimeLabel.text).toBe('剩余时间： 01:02:05');
  answer(2);
  send.mockClear();
  director.step(1.1);
  expect([race.leftTimeLabel.text, send.mock.calls.length]).toEqual(['剩余时间： 00:00:01', 0]);
  director.step(5);
  answer(0);
  director.step(5);
  expect([race.leftTimeLabel.text, send.mock.calls.length]).toEqual(['剩余时间： 00:00:00', 1]);
});
