/*
 * Checks how `PayInfo` turns messages of the hall into catalogues, offers and payments. The tests
 * feed messages in with `arrive` and then read the fields, or collect what `paid` announces.
 * Payments are announced through the engine's clock, so a test has to advance it before it looks.
 * The order of shop and notice matters in most payment tests, because the shop's award marks
 * decide whether a purchase counts double.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { BindTool } from '~/engine/observable';
import { arrive } from '../../../../test/help/arrive';
import { CMD_HALL } from '../../define/CMD_HALL';
import { HallConnection } from '../../net/connections';
import { loadSchemas } from '../../net/ProtoBuilder';
import { PayInfo } from './PayInfo';
import { TaskSystemInfo } from './TaskSystemInfo';

beforeAll(() => {
  loadSchemas();
  PayInfo.init();
  TaskSystemInfo.init();
});
// The handlers are registered once, but each test needs empty catalogues and fresh award marks.
// `isAskedForPayments` isn't one of the observable fields; the last test, which sets it, also
// clears it with its final notice.
beforeEach(() => {
  PayInfo.resetFields();
  TaskSystemInfo.resetFields();
});

/**
 * Pack 3 is sold out. Each pack has 50 extra coins, so pack 1 brings 300 + 50 = 350 coins, or 700
 * when doubled.
 */
const pack = (id: number, goodsType: number, gold: number, gift: number, name = '') => ({
  id,
  goodsType,
  price: 6,
  gold,
  goldExtra: 50,
  gift,
  giftExtra: 0,
  limitTimes: 0,
  limitDays: 0,
  isPepeatable: true,
  name,
  availableTimes: id === 3 ? 0 : 1,
  gunLevel: 0,
});
const SHOP = [pack(1, 1, 300, 0, '金币'), pack(2, 2, 0, 60), pack(3, 1, 0, 0), pack(10201, 3, 0, 0)];

/**
 * With `goldAward` 0 the next coin purchase still counts double, with 1 it no longer does.
 * Diamonds are never doubled here.
 */
function openShop(goldAward = 0) {
  const shop = { goldAward, diamondAward: 1, list: SHOP };
  arrive(CMD_HALL.QUERY_PAY_ORDER_ITEMS, shop);
}

test("goods that the shop doesn't offer, or no longer, can't be bought", () => {
  // Nothing has arrived yet, so even pack 1 is unknown.
  expect(PayInfo.getChargeStatusById(1)).toBe(true);
  openShop();
  expect([1, 3, 47].map((id) => PayInfo.getChargeStatusById(id))).toEqual([false, true, true]);
  expect(PayInfo.cheackGiftStatus(['1', '3'])).toBe(true);
  expect(PayInfo.daoju.map(({ id }) => id)).toEqual([10201]);
});

test('an order is found by its id in the first catalogue that contains it', () => {
  openShop();
  const cannon = { goldAward: 0, diamondAward: 0, list: [pack(1, 3, 0, 0, '火力'), pack(9, 3, 0, 0, '火力')] };
  arrive(CMD_HALL.QUERY_PAY_FIRE_ORDER_ITEMS, cannon);
  const tier = { levelID: 1, id: 31, gold: 1, gift: 1, name: '连充', canBuy: true, isBuy: false };
  arrive(CMD_HALL.QUERY_CHARGE_ORDER_INFO, {
    startTime: 0,
    endTime: 0,
    priceList: [{ priceID: 1, price: 9.9, orderList: [tier] }],
  });
  // Id 1 is in both the shop and the cannon catalogue, and the shop's pack wins. An id may also be
  // a string.
  expect([1, '9', 31].map((id) => PayInfo.getSeverOrderItemInfo(id)?.name)).toEqual(['金币', '火力', '连充']);
  // A tier has no price of its own: it gets that of its `priceList` entry.
  expect(PayInfo.getSeverOrderItemInfo(31)?.price).toBe(9.9);
  expect(PayInfo.getSeverOrderItemInfo(12)).toBeNull();
});

test.each([
  ['1001:5|1201:2|1202:1', ['1201:2', '1001:700', '1002:8', '1001:5', '1202:1']],
  ['', ['1001:700', '1002:8']],
])('a prop pack of "%s" shows its own card first, then coins and diamonds', (itemList, shown) => {
  // In the first case the card 1201 moves to the front, then 700 coins and 8 diamonds go in at
  // index 1. The pack's own 1001:5 stays behind them as a separate entry.
  const fields = { id: 5, price: 6, gold: 700, gift: 8, name: '', itemList };
  arrive(CMD_HALL.QUERY_DAOJU_LIBAO_WILD, fields);
  const goods = PayInfo.DaoJuLiBaoDataWild?.itemList.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`);
  expect(goods).toEqual(shown);
});

test('an offer that has ended is removed', () => {
  const gift = { id: 7, price: 6, gold: 1, gift: 1, oldPrice: 30, availableTimes: 1, name: '', itemList: '1201:2' };
  arrive(CMD_HALL.PAY_LIMIT_GIFT, { list: [gift] });
  expect(PayInfo.limitGift?.itemList).toEqual([{ goodsID: 1201, goodsCount: 2 }]);
  // Without a list there is no first gift, which gives null.
  arrive(CMD_HALL.PAY_LIMIT_GIFT);
  expect(PayInfo.limitGift).toBeNull();
});

test('refused draws and claims are stored apart from successful ones', () => {
  arrive(CMD_HALL.DOUBLE11_LOTTERY, { code: 0, msg: '', gold: 500 });
  arrive(CMD_HALL.DOUBLE11_LOTTERY, { code: 1, msg: '已抽奖', gold: 0 });
  arrive(CMD_HALL.BACK_INVEST_PLAN, { code: 1, msg: '已领取' });
  // The refused draw replaces the stored answer but leaves the 500 coins of the successful one.
  expect([PayInfo.double11Lottery, PayInfo.BackDouble11Lottery?.msg]).toEqual([500, '已抽奖']);
  expect([PayInfo.RecvInvestPlan, PayInfo.BackRecvInvestPlan?.msg]).toEqual([null, '已领取']);
});

test('an answer without its required fields changes nothing', () => {
  const logged = vi.spyOn(log, 'error').mockReturnValue();
  for (const code of [CMD_HALL.DOUBLE11_LOTTERY, CMD_HALL.AUTO_FIRE_CARD, CMD_HALL.QUERY_DOUBLE11_GIFT])
    HallConnection.onNetworkSocketReceiveData(code, new Uint8Array());
  expect([PayInfo.BackDouble11Lottery, PayInfo.autoFireCard, PayInfo.double11Gift]).toEqual([null, null, null]);
  expect(logged).toHaveBeenCalledTimes(3);
  logged.mockRestore();
});

/**
 * Each notice gets its own order id, as `PayInfo` shows an id only once. To repeat an order, a
 * test sends the same notice object again.
 */
let orders = 0;
const notice = (payID: number, readResult = 0, itemList = '') => ({
  payID,
  orderID: `order ${++orders}`,
  readResult,
  price: 600,
  itemList,
});
const notify = (...paymentNotifyItem: ReturnType<typeof notice>[]) =>
  arrive(CMD_HALL.PAYMENT_NOTIFY, { paymentNotifyItem });

/** Collects the goods of payments, as "id:count". */
function listenToPaid() {
  const brought: string[] = [];
  const handle = BindTool.bind(PayInfo, 'paid', ({ value }) =>
    brought.push(value!.rewards.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`).join('|')),
  );
  onTestFinished(() => BindTool.unbind(handle));
  return brought;
}

test.each([
  ['the notice first', [() => notify(notice(1)), () => openShop(1)], ['1001:700']],
  ['the shop first', [() => openShop(1), () => notify(notice(1))], ['1001:700']],
  [
    'another purchase later',
    [() => openShop(1), () => notify(notice(1)), () => notify(notice(1))],
    ['1001:700', '1001:350'],
  ],
])('after a break, a doubled first payment is shown whole: %s', (_, messages, shown) => {
  // This sets the mark for doubling. A later shop with award 1 doesn't clear it at once, but only
  // after 10 seconds, so a notice that follows within 0.1 seconds still gives 700. That payment
  // uses the mark up, and the next one gives 350.
  openShop(0);
  const paid = listenToPaid();
  for (const message of messages) {
    message();
    clock.advance(0.1);
  }
  expect(paid).toEqual(shown);
});

test('a first payment counts double once, even if the shop counts it late', () => {
  openShop(0);
  const paid = listenToPaid();
  notify(notice(1));
  // The repeated 0 sets the mark again although the payment has used it. The 1 then starts the
  // timer of 10 seconds that clears it; without the wait below, the second payment would give 700
  // too.
  for (const award of [0, 1]) openShop(award);
  clock.advance(10);
  notify(notice(1));
  clock.advance(1);
  expect(paid).toEqual(['1001:700', '1001:350']);
});

test.each([
  ['no goods', '', '1001:350'],
  ['only the extra ones', '1203:1', '1001:350|1203:1'],
])('a payment is shown whole if its notice comes before the shop and lists %s', (_, itemList, goods) => {
  const paid = listenToPaid();
  notify(notice(1, 0, itemList));
  // The pack is still unknown, so the payment waits 1 second. The shop arrives after 0.2 seconds,
  // and the rewards are worked out again when the payment is shown.
  clock.advance(0.2);
  openShop(1);
  clock.advance(2);
  expect(paid).toEqual([goods]);
});

test('an order is paid once, however often the hall lists it, and marked as read each time', () => {
  openShop();
  const paid = listenToPaid();
  const marked = vi.spyOn(PayInfo, 'sendChangePaymentNotifyRequest');
  const notices = [notice(1), notice(2, 1), notice(1), notice(99)];
  notify(...notices);
  // The first request to mark it was lost.
  notify(...notices);
  // The second notice is already read and is never marked. The three others are marked for both
  // lists, but only the first list creates payments.
  expect(marked.mock.calls.map(([, payID]) => payID)).toEqual([1, 1, 99, 1, 1, 99]);
  clock.advance(0);
  expect(paid).toEqual(['1001:700']);
  openShop(1);
  // Payments of one list are 2.3 seconds apart, so the other two follow at 2.3 and 4.6 seconds.
  clock.advance(5);
  // The first purchase of a tab counts double. The last pack is unknown.
  expect(paid).toEqual(['1001:700', '1001:350', '']);
});

// Coins listed in the notice replace those of the pack: 400 instead of 350. An unknown pack gives
// just what the notice lists.
test.each([
  [1, '1201:5', '1001:350|1201:5'],
  [1, '1201:5|1001:400', '1001:400|1201:5'],
  [2, '', '1002:60'],
  [99, '1201:5', '1201:5'],
])('pack %i with the notice "%s" gives %s', (payID, itemList, rewards) => {
  openShop(1);
  const paid = listenToPaid();
  notify(notice(payID, 0, itemList));
  clock.advance(0);
  expect(paid).toEqual([rewards]);
});

test('payments that the hall repeats unasked lead to no requests: a hall that answers with all it knows would never rest', () => {
  const read = notice(1, 1);
  // The first list differs from the stored null, so it is handled and becomes the one that repeats
  // are compared with.
  notify(read);
  const send = vi.spyOn(HallConnection, 'send').mockReturnValue();
  onTestFinished(() => send.mockRestore());
  notify(read);
  expect(send).not.toHaveBeenCalled();
  PayInfo.sendPaymentNotifyRequest();
  notify(read);
  // Asking for the payments is one request itself, so only a higher count proves that the repeated
  // list was handled.
  expect(send.mock.calls.length).toBeGreaterThan(1);
});
