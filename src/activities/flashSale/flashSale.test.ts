/*
 * Tests the flash sale at three levels: the whole popup against the server's code, the look of a
 * row for a given time, and the red dot on the hall's icon. One player is signed in for all tests,
 * and the first test raises that player's VIP level. What the player has seen also outlives a
 * test, so the tests of the red dot call forgetPlayer first.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Player } from '#server/core/players';
import { startOfDay } from '#server/core/time';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { canvas, loadScene, openPrefab, showTips } from '~/common/ui/screens';
import { dotOf } from '~/common/widget/kit';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { forgetPlayer } from '~/engine/observable';
import { connect, play, playUntil, prepare, signIn } from '../../../test/help/visitor';
import { ActivityIcon } from '../ActivityIcon';
import flashSale from './flashSale.activity';
import { type Look, lookOf, phaseOf, type SeckillItem } from './phases';
import { SuperAwardsLayer } from './SuperAwardsLayer';
import { isFlashSaleWaiting, markFlashSaleSeen } from './seen';

/**
 * The pack's id, used both to find its row and to buy it on the server.
 */
const SILVER = 442;
let player: Player;

beforeAll(() => {
  prepare();
  connect(5);
  ({ player } = signIn());
});
afterEach(() => vi.restoreAllMocks());

/** Seconds since 14:00. In the slot that starts then silver is reserved, in the next it is sold. */
const now = () => clock.date() / 1000 - startOfDay(0, 14);

/** Runs until this time, and returns all texts of the row, without its countdown. */
async function wait(seconds: number, sale: SuperAwardsLayer) {
  // A set keeps each text once, in the order of its first appearance, so the result reads as the
  // sequence of states.
  const texts = new Set<string>();
  while (now() < seconds) {
    director.step(0.25);
    // Gives waiting callbacks a turn between two steps; the loop would otherwise block them until
    // it ends.
    await new Promise(setImmediate);
    // Looked up at every step, because each new list replaces the rows.
    const { statusLabel, doneBtn, saleOutNode } = rowOf(sale);
    const button = doneBtn.node.active && doneBtn.label.text + (doneBtn.interactable ? '!' : '');
    // Cuts off the countdown, so "00:08:20 后可秒杀" becomes "后可秒杀" and doesn't count as new every
    // second. "!" marks a button that can be pressed, "X" the sold-out stamp.
    texts.add([statusLabel.text.replace(/^[\d:]+ /, ''), button, saleOutNode.active && 'X'].filter(Boolean).join(' '));
  }
  return [...texts];
}
const rowOf = (sale: SuperAwardsLayer) => sale.itemNodeList.find(({ data }) => data.id === SILVER)!;

test('a pack goes through its phases by itself, with one request for each', async () => {
  const asked: number[] = [];
  // Kept before the spy takes its place; calling it through TaskSystemInfo inside the spy would
  // never end.
  const send = TaskSystemInfo.sendQuerySuperAwardsInfo;
  vi.spyOn(TaskSystemInfo, 'sendQuerySuperAwardsInfo').mockImplementation(() => {
    asked.push(Math.floor(now()));
    send();
  });
  loadScene('SuperAwardsLayer');
  director.step(0);
  const sale = canvas()!.getComponent(SuperAwardsLayer)!;
  await playUntil('packs', () => sale.itemNodeList.length);
  const press = () => rowOf(sale).doneBtn.click();

  press();
  expect(showTips).toHaveBeenLastCalledWith('VIP1及以上用户才可参加');
  // The layer checks the client's value before it asks, so that one has to rise together with the
  // server's.
  player.memberOrder = AccountInfo.menberOrder = 1;
  expect(await wait(100, sale)).toEqual(['现可预约 免费预约!']);
  // Two presses in a row may bring only one new list, the single 100 among the expected requests.
  press();
  press();
  await play(0.3);
  expect(showTips).toHaveBeenLastCalledWith('已经预约成功!');
  // The sale starts at second 600, so 500 seconds are left at second 100: 8 minutes and 20
  // seconds.
  expect(rowOf(sale).statusLabel.text).toBe('00:08:20 后可秒杀');
  expect(await wait(605, sale)).toEqual(['后可秒杀 等待秒杀', '正在秒杀 立即秒杀!']);
  press();
  // The layer waits two seconds after the server's permission before it opens the payment.
  await playUntil('purchase', () => vi.mocked(openPrefab).mock.lastCall?.[0] === 'ChooseChargeLayer');
  // Completes the purchase directly on the server, without going through the payment popup.
  purchase(player, SILVER);
  expect(await wait(1300, sale)).toEqual(['正在秒杀 已经秒杀', '秒杀已结束 X', '后可预约 等待预约']);
  // Requested when it opens, after the reservation and the purchase, and when a phase of any pack ends.
  expect(asked).toEqual([60, 100, 541, 600, expect.any(Number), 1141, 1200]);
});

/**
 * Together with the minutes: reserved from 10:00 to 12:00, sold from 20:30 to 21:00.
 */
const HOURS = { reserveStart: 10, reserveEnd: 12, buyStart: 20, buyEnd: 21 };
const MINUTES = { reserveStartMinute: 0, reserveEndMinute: 0, buyStartMinute: 30, buyEndMinute: 0 };
/**
 * A case overrides just the fields that it names. By default 4 of 10 are sold, which leaves 6 and
 * a share of 0.6.
 */
const pack = (state: Partial<SeckillItem> = {}): SeckillItem => ({
  id: 1,
  price: 9.9,
  gold: 1,
  gift: 1,
  present: 1,
  pool: 10,
  buyed: 4,
  buyName: '',
  ...HOURS,
  ...MINUTES,
  isReserve: false,
  isBuy: false,
  ...state,
});
const at = (time: string) => new Date(`2026-01-07T${time}`).getTime() / 1000;

// A phase includes its first second but not its last: at 12:00:00 the reservation is over, at
// 20:30:00 the sale is on, at 21:00:00 it has ended.
test.each<[time: string, state: Partial<SeckillItem>, look: Partial<Look>]>([
  ['09:59:50', {}, { status: '00:00:10 后可预约', button: '等待预约', share: 1 }],
  ['11:00:00', { isReserve: true }, { status: '09:30:00 后可秒杀', button: '等待秒杀' }],
  ['12:00:00', {}, { status: '08:30:00 后可秒杀', button: '未预约', stock: '限量 10 件' }],
  ['20:30:00', {}, { status: '正在秒杀', button: '未预约', stock: '仅剩 6 件', share: 0.6 }],
  ['20:30:00', { buyed: 10 }, { button: '未预约', stock: '仅剩 0 件' }],
  ['20:30:00', { buyed: 10, isReserve: true }, { isSoldOut: true, share: 0 }],
  ['21:00:00', { isReserve: true }, { status: '秒杀已结束', isSoldOut: true, stock: '仅剩 0 件' }],
])('at %s with %o a row shows %o', (time, state, look) => {
  const item = pack(state);
  const shown = lookOf(item, phaseOf(item, at(time)), at(time));
  expect(shown).toMatchObject(look);
  // toMatchObject passes over a key that the case leaves out. This line makes the last two cases
  // require that there is no button.
  expect(shown.button).toBe(look.button);
});

test('there is a red dot while a pack can be reserved or bought, until the player has seen that', () => {
  const sale = (time: string, dayBefore = 0) => {
    const nowTime = at(time) - dayBefore * 86_400;
    return { isOpen: true, startTime: 0, endTime: 0, nowTime, payitem: [pack()] };
  };
  const waiting = (...times: string[]) => times.filter((time) => isFlashSaleWaiting(sale(time)));
  forgetPlayer();
  // Seen during the sale of the day before, which must not hide today's dot.
  markFlashSaleSeen(sale('20:45:00', 1));
  expect(waiting('09:59:59', '10:00:00', '11:59:59', '12:00:00', '20:30:00', '21:00:00')).toEqual([
    '10:00:00',
    '11:59:59',
    '20:30:00',
  ]);
  // Seeing the reservation hides the dot for the reservation only; the sale brings it back.
  markFlashSaleSeen(sale('10:00:00'));
  expect(waiting('11:00:00', '20:45:00')).toEqual(['20:45:00']);
  markFlashSaleSeen(sale('20:30:00'));
  expect(waiting('11:00:00', '20:45:00')).toEqual([]);
});

test('the red dot follows the times of a sale while the hall stays open', () => {
  forgetPlayer();
  const icon = new ActivityIcon(flashSale);
  const hall = new Node('hall');
  hall.addComponent(icon);
  director.runScene(hall);
  TaskSystemInfo.setSuperAwardsInfo({
    isOpen: true,
    startTime: 0,
    endTime: 0,
    nowTime: at('09:59:30'),
    payitem: [
      pack({ reserveEnd: 10, reserveEndMinute: 2, buyStart: 10, buyStartMinute: 3, buyEnd: 10, buyEndMinute: 5 }),
    ],
  });
  // Reads the dot at 09:59:30 and then once a minute. The reservation runs from 10:00 to 10:02 and
  // the sale from 10:03 to 10:05, so the half minutes keep every reading clear of a change. No
  // further list is sent.
  const minutes = Array.from({ length: 7 }, () => {
    const { active } = dotOf(icon.face);
    clock.advance(60);
    return active;
  });
  expect(minutes).toEqual([false, true, true, false, true, true, false]);
});

test('the pack with a running phase is expanded, and a sale seen for the first time shows its full stock', () => {
  loadScene('SuperAwardsLayer');
  director.step(0);
  const sale = canvas()!.getComponent(SuperAwardsLayer)!;
  // Returns the number of the tallest row, from 1, which is the expanded one.
  const unfolded = (time: string, ...hours: number[]) => {
    const payitem = hours.map((buyStart, index) =>
      pack({ id: index + 1, reserveStart: buyStart - 2, reserveEnd: buyStart - 1, buyStart, buyEnd: buyStart + 1 }),
    );
    TaskSystemInfo.setSuperAwardsInfo({ isOpen: true, startTime: 0, endTime: 0, nowTime: at(time), payitem });
    const heights = sale.itemNodeList.map(({ node }) => node.height);
    return heights.indexOf(Math.max(...heights)) + 1;
  };
  // In the first list, the second pack was reserved from 14:00 to 15:00 and is sold at 16:30. In
  // the second, one pack is over and one hasn't begun, so the first is taken; in the third all are
  // over, so the last.
  expect([unfolded('15:00', 10, 16, 20), unfolded('15:00', 10, 20), unfolded('15:00', 10, 12)]).toEqual([2, 1, 2]);
  // The list is sent before the label is read, as array elements are evaluated in order. Each call
  // makes a new pack with 4 sold, so the second one shows 6 left.
  const stock = () => [unfolded('16:45', 16), sale.itemNodeList[0]!.progressBar.label.text];
  expect([stock(), stock()]).toEqual([
    [1, '仅剩 10 件'],
    [1, '仅剩 6 件'],
  ]);
});
