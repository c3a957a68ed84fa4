/*
 * Tests the task popup against the server's own code, with a player signed in over a simulated
 * network. Time moves only as the tests advance it, which lets them lose a request, cut a
 * connection or pass a full hour at a chosen moment. All tests share one player, so they compare
 * goods with the count before the claim.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { COINS, GEMS, type Player } from '#server/core/players';
import { count } from '#server/core/statistics';
import { type TaskKind, TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { HallConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { canvas, loadScene, showRewardLayer, showTips } from '~/common/ui/screens';
import { ClaimRow, dotOf } from '~/common/widget/kit';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Label } from '~/engine/widgets/label';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';
import { taskSystemLayer } from './taskSystemLayer';

let player: Player;
let network: ReturnType<typeof connect>;
beforeAll(() => {
  prepare();
  network = connect(12);
  ({ player } = signIn());
});
beforeEach(() => {
  vi.mocked(showRewardLayer).mockClear();
  vi.mocked(showTips).mockClear();
});

/**
 * The time played after loading lets the answers to the first requests arrive.
 */
async function open() {
  loadScene('taskSystemLayer');
  director.step(0);
  await play(0.3);
  return canvas()!.getComponent(taskSystemLayer)!;
}
/**
 * Rows are looked up anew each time, because showing a list refills the content and a row found
 * earlier may be gone.
 */
const rowsOf = ({ m_content }: taskSystemLayer) => m_content.content.getComponentsInChildren(ClaimRow);
const rowOf = (popup: taskSystemLayer, title: string) =>
  rowsOf(popup).find(({ node }) => node.getComponentsInChildren(Label).some(({ text }) => text === title))!;
/**
 * One digit for each tab, so "010" means that only the second has its dot.
 */
const dots = ({ tabs }: taskSystemLayer) => tabs.map((tab) => Number(dotOf(tab).active)).join('');

test('a task done at the table is claimed once, despite double taps and lost connections', async () => {
  const popup = await open();
  expect([popup.tabs.findIndex((tab) => tab.isCurrent), rowsOf(popup).length]).toEqual([0, 4]);
  count(player, 'kills', 50);
  popup.onClickTabBtn(2);
  await play(0.3);
  const get = () => rowOf(popup, '击落50架飞机').button;
  const before = player.count(COINS);

  // Swallows only the first request. Later ones take the real way to the server.
  const send = vi.spyOn(HallConnection, 'send').mockImplementationOnce(() => {});
  get().click();
  get().click();
  // The first tap marks the row as claimed at once, so the second sends nothing.
  expect([send.mock.calls.length, get().label.text]).toEqual([1, '已完成']);
  // Long enough to give up waiting. The list is then requested again, and the row can be claimed
  // once more because the server never paid.
  await play(6);
  expect(vi.mocked(showTips).mock.calls).toEqual([[NO_ANSWER]]);
  expect([get().label.text, player.count(COINS)]).toEqual(['领取', before]);

  get().click();
  get().click();
  // Switching the tab meanwhile changes nothing.
  popup.onClickTabBtn(1);
  await play(0.3);
  expect(vi.mocked(showRewardLayer).mock.calls.map(([goods]) => goods)).toEqual([
    [{ goodsID: COINS, goodsCount: 30_000 }],
  ]);
  // The answer to the claim arrives while the achievements are shown, and they must stay on
  // screen.
  expect([player.count(COINS), rowOf(popup, '击落100架飞机').button.label.text]).toEqual([before + 30_000, '去完成']);
  popup.onClickTabBtn(2);
  // No time passes after the switch, so this row comes from the list that the layer has kept.
  expect([get().label.text, get().interactable]).toEqual(['已完成', false]);

  rowOf(popup, '开炮500次').button.click();
  expect(vi.mocked(loadScene).mock.lastCall).toEqual(['hongbaoLayer']);
});

test('a refused claim shows the reason, and the row follows the server', async () => {
  const popup = await open();
  popup.onClickTabBtn(2);
  await play(0.3);
  const { button } = rowOf(popup, '每日登录');
  vi.spyOn(HallConnection, 'send').mockImplementationOnce(() => {});
  button.click();
  // The claim never reached the server, so the refusal is put in by hand.
  TaskSystemInfo.setTaskItem({ code: 1, msg: '稍后再试', recvState: 0, items: '' });
  expect([vi.mocked(showTips).mock.calls, vi.mocked(showRewardLayer).mock.calls]).toEqual([[['稍后再试']], []]);
});

test('a claim whose answer is lost with the connection is shown as claimed after the next answer', async () => {
  const popup = await open();
  popup.onClickTabBtn(1);
  await play(0.3);
  const get = () => rowOf(popup, '拥有100万金币').button;
  player.goods.set(COINS, 1_000_000);
  // The coins were added after the list was loaded, so the tab is clicked again to request the new
  // progress.
  popup.onClickTabBtn(1);
  await play(0.3);
  const before = player.count(GEMS);
  get().click();
  // The server has received the claim, and its answer is on the way.
  for (let steps = 5000; steps > 0 && player.count(GEMS) === before; steps--) clock.advance(0.001);
  for (const link of network.links) link.cut();
  await play(6);
  expect([get().label.text, player.count(GEMS)]).toEqual(['已完成', before + 20]);
  // The claim counts although its answer was lost: the player has the gems and sees the tip, but
  // no reward popup.
  expect([vi.mocked(showTips).mock.calls, vi.mocked(showRewardLayer).mock.calls]).toEqual([[[NO_ANSWER]], []]);
});

test('a gift that starts while the popup is open can be claimed', async () => {
  const { date, now } = clock;
  const noon = new Date(date()).setHours(11, 59, 58, 0);
  // The day's time starts two seconds before noon and moves on with the simulated clock.
  clock.date = () => noon + (clock.now - now) * 1000;
  const popup = await open();
  const state = () => [rowOf(popup, '午间补给 12:00-13:00').button.interactable, dots(popup)[0]];
  expect(state()).toEqual([false, '0']);
  // Passes noon, when the layer requests its lists again.
  await play(95);
  expect(state()).toEqual([true, '1']);
  // The clock is shared, so the tests that follow need the real date back.
  clock.date = date;
});

// Unclaimed B and D come before claimed A and C. Timed gifts keep their given order within each
// group, while achievements put D with 12/10 before B with 5/10.
test.each<[TaskKind, string, string]>([
  [0, 'BDAC', '1'],
  [1, 'DBAC', '1'],
])('list %i has the order %s', async (type, order, dot) => {
  const popup = await open();
  popup.onClickTabBtn(type);
  const task = (title: string, curNum: number, recvState = 0) => ({
    id: 1,
    title,
    curNum,
    allNum: 10,
    nowTime: 0,
    recvState,
    items: '1001:5|1202:3',
  });
  const tasks = [task('A', 10, 1), task('B', 5), task('C', 3, 1), task('D', 12)];
  // No time is played from here on, so no answer from the server can replace this list.
  TaskSystemInfo.setTaskList(Object.assign(tasks, { type }));
  // A row has several labels, and the pattern picks the one that holds the title.
  const titles = rowsOf(popup).map(
    ({ node }) => node.getComponentsInChildren(Label).find(({ text }) => /^[A-D]$/.test(text))!.text,
  );
  expect([titles.join(''), dots(popup)[type]]).toEqual([order, dot]);
});
