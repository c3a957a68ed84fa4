/*
 * Drives the own seat at a table built by openTable and checks what comes out: score, multiple,
 * messages to the server, tips and button states. Input reaches the seat in two ways, by calls
 * such as fire, stepMultiple and changeScore, or by setters of the data models that the seat
 * listens to. stepFor moves time on for the periodic checks and for lines that vanish. The data
 * models, settings and mocked screens are shared between the tests, so several of them clear a
 * mock first or put a value back at the end.
 */
import { expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { showPopNormalWindow, showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { game } from '~/config/state';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { ports } from '~/engine/ports';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { choicesOf, startingMultiple } from './multiples';

test('the last coins buy a shot; after that the player is offered more', () => {
  const { room, my, sentMessages } = openTable({ coins: 1100 });
  const offer = vi.spyOn(room.outOfCoins, 'offer');
  vi.mocked(showTips).mockClear();
  // The shot costs 1000 and leaves 100 coins, so updateScore lowers the multiple to 100 at once
  // and shows the tip.
  my.fire(null);
  expect([my.score, my.cur_zi_dan_cost, sentMessages('UserFire').length]).toEqual([100, 100, 1]);
  expect(showTips).toHaveBeenCalledExactlyOnceWith('金币紧缺，已为你降低至最优火力值攻击', 2);
  my.fire(null);
  expect([my.score, my.m_pochan.active]).toEqual([0, true]);
  // Refusals within one second of the first are dropped, so three more attempts bring a single
  // offer.
  for (let again = 0; again < 3; again++) my.fire(null);
  expect(offer).toHaveBeenCalledTimes(1);
});

test('a lowered multiple stays until the player changes it, even if his cannon leaves him no choice', () => {
  // At level 5000 the list starts at 500, so the step from 200 lands there. At level 300 the list
  // holds only 300, which still differs from 200 and can therefore be reached.
  for (const [gunLevel, next] of [
    [5000, 500],
    [300, 300],
  ] as const) {
    const { my } = openTable({ coins: 20_000, gunLevel });
    my.updateScore(250);
    my.updateScore(5_000_000);
    expect([my.cur_zi_dan_cost, startingMultiple(my.userInfo)]).toEqual([200, 200]);
    my.stepMultiple(1);
    expect(my.cur_zi_dan_cost).toBe(next);
  }
});

test("without the room's own record, the seat has the level and the skin that the hall told", () => {
  const { room } = openTable();
  AccountInfo.useSkinID = 4;
  // The new record brings no cannon level or skin of its own, so init takes 700 from multiple as
  // the level, and the skin stays the one read from AccountInfo when the seat was created.
  DataManager.tableInfo = [{ ...newUserRecord(), userID: OWN_CHAIR, chairID: 4, multiple: 700 }];
  room.seats.initPlayers();
  expect([room.my!.seat, room.my!.cur_zi_dan_cost, room.my!.skin]).toEqual([4, 700, 4]);
  AccountInfo.useSkinID = 0;
});

test('a shot that costs too much lowers the multiple, so that the next one is fired', () => {
  const { my, sentMessages } = openTable({ coins: 450, gunLevel: 5000 });
  // With 450 coins the multiple is 400, and this step raises it to 500. The first fire is refused
  // and only lowers it again; the second sends the one message.
  my.stepMultiple(1);
  for (let shot = 0; shot < 2; shot++) my.fire(null);
  expect(sentMessages('UserFire').map(({ bulletMultiple }) => bulletMultiple)).toEqual([400]);
});

test('a seat that the player has left keeps its multiple, whatever happens to his coins', () => {
  const { room, my } = openTable();
  room.exitGame();
  // This setter tells its listeners. A seat that still listened would lower its multiple to 300
  // and remember that for the next visit.
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, 300);
  expect(startingMultiple(my.userInfo)).toBe(1000);
});

// At 500 the list has one entry, equal to the current multiple. At 600 it has two, and both
// buttons are enabled together, even the one that has nothing further in its direction.
test.each([
  [500, [false, false]],
  [600, [true, true]],
])('at cannon level %i, the buttons for the multiple can be pressed: %j', (gunLevel, able) => {
  const { my } = openTable({ gunLevel });
  expect(my.steps.map(({ interactable }) => interactable)).toEqual(able);
});

test('in the app, a cannon that has reached level 500 while the connection was lost unlocks the cards', () => {
  settings.system = 'android';
  const { room, my } = openTable({ gunLevel: 400 });
  const isLocked = () => room.skills.cards.map(({ lockSp }) => lockSp.active);
  expect(isLocked()).toEqual([true, true, true]);
  // The record may come last.
  my.userInfo.gunLevel = 500;
  // The level was written straight into the record, so this event alone makes the seat look at it
  // again and unlock the cards.
  DataManager.setTabelInfoChange(true);
  expect(isLocked()).toEqual([false, false, false]);
  settings.system = 'browser';
});

test('after an upgrade that keeps the multiple, the buttons can be pressed', () => {
  const limits = { bulletMultipleMin: 10_000, bulletMultipleMax: 1_000_000 };
  const { my } = openTable({ roomIndex: 3, gunLevel: 10_000, limits });
  // The multiple stays at 10,000, so the buttons depend on the seat's listener for the cannon
  // level, not on a change of multiple.
  FishInfo.setPaoLv(20_000);
  expect([my.cur_zi_dan_cost, ...my.steps.map(({ interactable }) => interactable)]).toEqual([10_000, true, true]);
});

test('the multiple stays within the limits if the server changes them', () => {
  const { my } = openTable({ gunLevel: 700 });
  // The rows run in order on the same seat: 700 falls to 300, then 300 rises to 1000. The lower
  // limit wins even over the cannon level of 700.
  const costs = [
    [100, 300],
    [1000, 10_000],
  ].map(([bulletMultipleMin = 0, bulletMultipleMax = 0]) => {
    FishInfo.setGameConfig({ ...FishInfo.gameConfig!, bulletMultipleMin, bulletMultipleMax });
    return my.cur_zi_dan_cost;
  });
  expect(costs).toEqual([300, 1000]);
});

// 4711 is within the limits and below the cannon level, but it is no entry of the list. -1e999 is
// a number too large to represent, which JavaScript reads as minus infinity.
test.each(['-5', '-1e999', '4711', '20000'])('a damaged multiple in the store is ignored: %s', (stored) => {
  const { my } = openTable({ gunLevel: 5000 });
  ports.store.setItem(`${my.userInfo.userID}_1_ziDanCost`, stored);
  expect(startingMultiple(my.userInfo)).toBe(5000);
});

test('the seat and the inventory show the same coins, without calling each other in circles', () => {
  const { my } = openTable({ coins: 5000 });
  const refreshed = vi.fn();
  const handle = BindTool.bind(GoodsInfoDataCache, 'refreshGoods', refreshed);
  my.changeScore(2500);
  my.fire(null);
  // 5000 coins plus the win of 2500 minus a shot of 1000.
  expect(GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_COIN).goodsCount).toBe(6500);
  expect(refreshed).not.toHaveBeenCalled();
  bus.off(handle);
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, 9000);
  expect([my.score, AccountInfo.score]).toEqual([9000, 9000]);
  FishInfo.setBackDoHongbaoInfo({ code: 0, msg: '', bulletNum: 0, num: 20, redNum: 1, nums: [] });
  expect(my.gift).toBe(20);
});

test("the server's counts of coins, which lack the latest shots, don't change those of the seat", () => {
  const { my } = openTable({ coins: 5000 });
  my.fire(null);
  const report = (coins: number) => {
    GameGoodsInfo.setGoodsListInfo([{ goodsID: GOODS_TYPE_COIN, goodsCount: coins, overTime: 0, useTime: 0 }]);
    FishInfo.setExchangeFishScore({ chairID: my.seat, fishScore: coins });
    return my.score;
  };
  // The calls run from left to right. The first report of 5000 has the shot's 1000 taken off;
  // after that the cost is settled, and later reports count as they are.
  expect([report(5000), report(9000), report(5000)]).toEqual([4000, 9000, 5000]);
  my.fire(null);
  // After 2.1 seconds a report is taken to include the shot, so nothing is subtracted. The seat's
  // own comparison, due after three seconds of rest, has not run yet.
  stepFor(2.1);
  expect(report(5000)).toBe(5000);
});

test('coins are compared again if the server has not answered every request for them', () => {
  const { sentMessages } = openTable();
  vi.mocked(GoodsInfoDataCache.cheackIsResquestGoodsInfo).mockReturnValue(true);
  GameGoodsInfo.expectList();
  GameGoodsInfo.setGoodsListInfo([]);
  // The list that arrived while another was awaited restarts the rest of three seconds, which the
  // check made each second then finds over. Sending clears the mark, so no second request follows.
  stepFor(5);
  expect(sentMessages('GoodsInfoList')).toHaveLength(1);
});

test('a player without coins sees those that the server knows of', () => {
  const { sentMessages } = openTable({ coins: 99 });
  // Below the lowest multiple the comparison is due at each check, even without a shot or a win
  // before it. This value therefore serves the first check only.
  vi.mocked(GoodsInfoDataCache.cheackIsResquestGoodsInfo).mockReturnValueOnce(true);
  stepFor(2);
  expect(sentMessages('GoodsInfoList')).toHaveLength(1);
});

test('after ten quick wins, at most five lines are shown, and only for some seconds', () => {
  const { my } = openTable();
  for (let win = 0; win < 10; win++) {
    my.changeScore(100);
    expect(my.newsList.children.length).toBeLessThanOrEqual(5);
  }
  stepFor(4);
  expect(my.newsList.children).toEqual([]);
});

// Entries have one leading digit: 500 to 1000 gives 6, and each further power of ten adds 9, so
// 500 to 1,000,000 gives 33. Below 500, the cannon's own level is the only entry. The second room
// also lists multiples above its limit, because choosing one offers the next room.
test.each([
  {
    roomIndex: 1,
    limits: { bulletMultipleMin: 1000, bulletMultipleMax: 100000 },
    gunLevel: 5000,
    ends: [1000, 5000],
    count: 5,
  },
  { roomIndex: 1, limits: { bulletMultipleMax: 1000 }, gunLevel: 100, ends: [100, 100], count: 1 },
  { roomIndex: 1, limits: { bulletMultipleMax: 1000 }, gunLevel: 5000, ends: [500, 1000], count: 6 },
  { roomIndex: 2, limits: { bulletMultipleMax: 500000 }, gunLevel: 1000000, ends: [500, 1000000], count: 33 },
])('room $roomIndex offers level $gunLevel $count multiples', ({ ends, count, ...seating }) => {
  const choices = choicesOf(openTable(seating).my.userInfo);
  expect([choices.length, choices[0], choices.at(-1)]).toEqual([count, ...ends]);
});

test('a multiple stays within the limits of the room, and each change sends an event', () => {
  const { my } = openTable({ gunLevel: 5000 });
  const multiples: unknown[] = [];
  const handle = bus.on('CHANGE_FORT_MULTI', ({ multi }) => multiples.push(multi));
  for (const multiple of [50, 2_000_000, 3000]) my.setFortMultip(multiple);
  my.stepMultiple(1);
  my.stepMultiple(1);
  // The multiple is already 5000, the end of the list, so this step passes 0 to setFortMultip and
  // sends no event.
  my.stepMultiple(1);
  bus.off(handle);
  expect(multiples).toEqual([100, 10000, 3000, 4000, 5000]);
  expect(my.m_bullet_cost_label.text).toBe('5000');
});

test("in the first room, the plus at the room's limit says where a better cannon can fire more", () => {
  vi.mocked(showTips).mockClear();
  // Both cannons stand at the limit of 1000, but only level 2000 exceeds it, hence one tip.
  for (const gunLevel of [1000, 2000]) openTable({ gunLevel, limits: { bulletMultipleMax: 1000 } }).my.stepMultiple(1);
  expect(showTips).toHaveBeenCalledExactlyOnceWith('本战区最高1000倍，更高火力请前往进阶战区！');
});

test('multiples above the limit of the second room lead rich players to the next room', () => {
  const { room, my } = openTable({ roomIndex: 2, gunLevel: 1_000_000, coins: 4_999_999 });
  // The room must survive the first round to be used in the second, so leaving it is only counted.
  const exit = vi.spyOn(room, 'exitGame').mockImplementation(() => {});
  for (const coins of [4_999_999, 5_000_000]) {
    my.updateScore(coins);
    my.setFortMultip(600_000);
    // Presses the confirm button of the latest window. The multiple stays at 10,000 either way,
    // and one coin short of 5,000,000 the button does nothing.
    vi.mocked(showPopNormalWindow).mock.lastCall![0].rightBtnCallBack!();
    expect([my.cur_zi_dan_cost, exit.mock.calls.length]).toEqual([10000, coins >= 5_000_000 ? 1 : 0]);
  }
  game.gameExitAgainEnterToHigh = false;
});
