import { getDateNumber } from '~/common/tool/dayTimes';
import { serverTime } from '~/common/tool/serverTime';
import { storage } from '~/engine/storage';

// When the greeting popups were last shown. Days and times are stored as numbers.

const keyOf = (name: string) => `popView.${name}`;
export const read = (name: string) => Number(storage.get(keyOf(name)));
export const write = (name: string, value: number) => storage.set(keyOf(name), String(value));

export const isNewDay = (name: string) => read(name) !== getDateNumber();
export const noteDay = (name: string) => write(name, getDateNumber());

/** Weeks start on Sunday. */
function startOfWeek(time: Date) {
  time.setHours(0, 0, 0, 0);
  return time.setDate(time.getDate() - time.getDay());
}
export const isNewWeek = () => startOfWeek(new Date(read('dayDiscountPopTime'))) !== startOfWeek(serverTime.date());
export const noteWeek = () => write('dayDiscountPopTime', serverTime.now());
