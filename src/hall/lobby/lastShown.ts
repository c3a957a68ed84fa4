import { serverTime } from '~/common/tool/serverTime';
import { storage } from '~/engine/storage';

// When the popups that greet the player were shown last. The device keeps days of the month, days of the week and times
// as texts.

const WEEK = 7 * 86_400_000;

const keyOf = (name: string) => `popView.${name}`;
export const read = (name: string, missing = 0) => Number(storage.get(keyOf(name)) ?? missing);
export const write = (name: string, value: number) => storage.set(keyOf(name), String(value));

const today = () => serverTime.date();

export const isNewDay = (name: string) => read(name) !== today().getDate();
export const noteDay = (name: string) => write(name, today().getDate());

/** Weeks begin on Sunday; after seven days it is a new one in any case. */
export const isNewWeek = () =>
  today().getDay() < read('dayDiscountPopWeek', -1) || serverTime.now() - read('dayDiscountPopTime') >= WEEK;

export function noteWeek() {
  write('dayDiscountPopWeek', today().getDay());
  write('dayDiscountPopTime', serverTime.now());
}
