/*
 * Plays the daily voucher tasks with the server's own code behind the popup. Vouchers are counted
 * directly for the player, and the tests read the rows, the red dot and the player's goods. One
 * signed-in player is shared, so the order of the tests matters. The last test needs no claims: it
 * sets a list by hand and checks order, sums and countdown.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { type Player, VOUCHERS } from '#server/core/players';
import { count } from '#server/core/statistics';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { canvas, loadScene, showTips } from '~/common/ui/screens';
import { Bar, ClaimRow } from '~/common/widget/kit';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { connect, play, playUntil, prepare, signIn, tap } from '../../../test/help/visitor';
import { enterRoom } from '../../../test/help/visitTable';
import { dayGift } from './dayGift';

let player: Player;
beforeAll(() => {
  prepare();
  connect(11);
  ({ player } = signIn());
});

/**
 * The step with no time brings up the scene; the short play after it leaves time for the tasks to
 * arrive and fill the rows.
 */
async function open() {
  loadScene('dayGift');
  director.step(0);
  await play(0.3);
  return canvas()!.getComponent(dayGift)!;
}
const rowsOf = ({ content }: dayGift) => content.getComponentsInChildren(ClaimRow);
/** The progress and the button of each row; in brackets if it can't be pressed. */
const looks = (popup: dayGift) =>
  rowsOf(popup).map(({ node, button }) => {
    const { text } = node.getComponentsInChildren(Bar)[0]!.label;
    return `${text} ${button.interactable ? button.label.text : `(${button.label.text})`}`;
  });
const isMarked = () => UIManager.getTipsMark(UIManager.DAY_TASK_HONG);

test('vouchers won at a table bring more in the hall, once a day, despite double taps and lost connections', async () => {
  count(player, 'vouchers', 12);
  const popup = await open();
  expect([looks(popup), isMarked()]).toEqual([['10/10 领 取', '12/50 (领 取)', '12/100 (领 取)'], true]);

  const before = player.count(VOUCHERS);
  // Swallows just the next message, which is the claim. Later ones reach the server again and are
  // still recorded.
  const send = vi.spyOn(HallConnection, 'send').mockImplementationOnce(() => {});
  const tapTwice = () => {
    // Looks up the first row at each call, because a refresh builds new rows.
    const [{ button }] = rowsOf(popup) as [ClaimRow];
    button.click();
    button.click();
  };
  tapTwice();
  // The second tap must send nothing while the first is unanswered.
  expect(send).toHaveBeenCalledOnce();
  // Long enough for the question to be given up. The button must then work again, or the next taps
  // would do nothing.
  await play(6);
  expect([vi.mocked(showTips).mock.lastCall?.[0], player.count(VOUCHERS)]).toEqual([NO_ANSWER, before]);
  tapTwice();
  await play(0.3);
  // The claimed task moves to the end. Its two vouchers are no progress: the next task still
  // stands at 12 of 50.
  expect([looks(popup), isMarked()]).toEqual([['12/50 (领 取)', '12/100 (领 取)', '10/10 (明日再来)'], false]);
  // Two more, not four, although the button was tapped twice.
  expect(player.count(VOUCHERS)).toBe(before + 2);

  // Midnight passes while it is open.
  const { date, now } = clock;
  const evening = new Date(date()).setHours(23, 59, 58, 0);
  // `now` is the fixed moment of the copy while `clock.now` runs on, so the date starts at
  // 23:59:58 and passes midnight after two seconds.
  clock.date = () => evening + (clock.now - now) * 1000;
  send.mockClear();
  await play(95);
  const asked = send.mock.calls.filter(([code]) => code === CMD_HALL.DAYTASK_INFO).length;
  // The progress is back at 0, and the list was requested once in the 95 seconds, not again and
  // again.
  expect([looks(popup)[0], asked]).toEqual(['0/10 (领 取)', 1]);
  // Puts the date back, as the clock is shared with the tests below.
  clock.date = date;
});

test('at a table the red dot is up to date when the panel of the offers opens', async () => {
  await enterRoom();
  await play(7);
  expect(isMarked()).toBe(false);
  // Reaches the goal of 50 on the server only; the dot follows after the panel is opened.
  count(player, 'vouchers', 50);
  await tap('▶');
  await playUntil('red dot', isMarked);
});

test('the list starts with the next task to claim, and the sums count all tasks', async () => {
  const popup = await open();
  const task = (id: number, curNum: number, items: string, recvState = 0) => ({
    id,
    title: '',
    allNum: 10,
    curNum,
    nowTime: 0,
    recvState,
    items,
  });
  const endTime = clock.date() / 1000 + 29 * 3600 + 600;
  // With goals of 10 the order is 3, 2, 4 and then 1, which is taken. Task 3 gives the next goal
  // and its 7 vouchers. The sum is 5 + 10 + 7 + 0 = 22: goods 1001 are no vouchers, and empty
  // items count as 0.
  const list = [task(1, 10, '1003:5', 1), task(2, 2, '1003:10|1001:500'), task(3, 6, '1003:7'), task(4, 0, '')];
  PayInfo.setDayTask({ startTime: 0, endTime, list });
  expect(looks(popup).map((look) => look.split('/')[0])).toEqual(['6', '2', '0', '10']);
  const { nowHongbaoNum, getHongbaoNum, allHongbaoNum, timeLeft } = popup;
  expect([nowHongbaoNum, getHongbaoNum, allHongbaoNum, timeLeft].map(({ text }) => text)).toEqual([
    '10',
    '7',
    '22',
    '活动倒计时:1天5小时',
  ]);
});
