/*
 * Checks two rules that decide when a sale shows itself: the red dot of the flash sale, and who
 * still sees the double-eleven sale near its end. Both tests pass plain objects to the functions,
 * so neither needs a server or a screen.
 */
import { expect, test } from 'vitest';
import { isDoubleElevenShown, isFlashSaleWaiting } from './sales';

const packs = (isShown: boolean) => {
  const pack = { id: 1, price: 1, gift: 0, gold: 0, extraGold: 0, goldPool: 0, itemList: '' };
  return [{ ...pack, buyState: 0, lotteryState: false, recveState: 0, isShow: isShown }];
};

test('a flash sale has a red dot while it can be reserved or bought, until the player has seen that', () => {
  const price = {
    price: 1,
    gold: 0,
    gift: 0,
    present: 0,
    isReserve: false,
    isBuy: false,
    pool: 1,
    buyed: 0,
    buyName: '',
  };
  const reserving = { reserveStart: 10, reserveStartMinute: 0, reserveEnd: 12, reserveEndMinute: 0 };
  const buying = { buyStart: 20, buyStartMinute: 30, buyEnd: 21, buyEndMinute: 0 };
  const payitem = [{ id: 7, ...price, ...reserving, ...buying }];
  // Gives seconds, as nowTime counts in seconds. The text has no time zone, so it is read as local
  // time.
  const at = (time: string, day = 11) => new Date(`2024-11-${day}T${time}`).getTime() / 1000;
  const waits = (time: string, seenUntil: Record<string, number> = {}) => {
    const nowTime = at(time);
    const sale = { isOpen: true, startTime: 0, endTime: 0, nowTime, payitem };
    return isFlashSaleWaiting(sale, seenUntil);
  };
  // A window includes its start and excludes its end: 10:00:00 has a dot, 12:00:00 has none.
  expect(['09:59:59', '10:00:00', '11:59:59', '12:00:00', '20:30:00', '21:00:00'].map((time) => waits(time))).toEqual([
    false,
    true,
    true,
    false,
    true,
    false,
  ]);
  // The stored value is the end of the window that was seen. Having seen the reservation leaves
  // the purchase at 20:45 unseen, because that has a key of its own.
  const reserved = { reserve_id7: at('12:00:00') };
  expect([waits('11:00:00', reserved), waits('20:45:00', reserved)]).toEqual([false, true]);
  expect(waits('20:45:00', { buy_id7: at('21:00:00') })).toBe(false);
  // The entry is from yesterday.
  expect(waits('20:45:00', { buy_id7: at('21:00:00', 10) })).toBe(true);
});

test('in its last two days the double-eleven sale is only for players who paid a deposit', () => {
  // One day left is less than FINAL, so a shown pack decides; with zero left not even that helps.
  const days = (left: number, isShown: boolean) =>
    isDoubleElevenShown({ remainTime: left * 86_400, payOrderItem: packs(isShown) });
  expect([days(3, false), days(1, false), days(1, true), days(0, true)]).toEqual([true, false, true, false]);
});
