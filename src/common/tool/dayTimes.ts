import { storage } from '~/engine/storage';
import { serverTime } from './serverTime';

// Counts how often a player did something today, for popups that open only a few times a day. The store holds one
// number for each player and tag: the date's digits, then the count as the last digit.

/** The most that one digit can count. */
const MOST = 9;

/** Today as a number: 20240305. */
export function getDateNumber(): number {
  const today = serverTime.date();
  return today.getFullYear() * 10000 + (today.getMonth() + 1) * 100 + today.getDate();
}

const keyOf = (userId: number, tag: string) => `${userId}_${tag}`;

/** A count of another day is 0, even one from the future: the device's clock may have been ahead when it was stored. */
function read(key: string): number {
  const value = Number(storage.get(key)) || 0;
  const today = getDateNumber();
  return Math.floor(value / 10) === today ? value : 10 * today;
}

export const isDayMaxTimes = (userId: number, tag: string, limit?: number): boolean =>
  read(keyOf(userId, tag)) >= 10 * getDateNumber() + (limit || 3);

export function addRecordDayTimes(userId: number, tag: string) {
  countToday(keyOf(userId, tag), MOST);
}

/** Counts one more for today, unless the limit is reached. Returns whether it did. */
export function countToday(key: string, limit: number): boolean {
  const value = read(key);
  if (value >= 10 * getDateNumber() + limit) return false;
  storage.set(key, String(value + 1));
  return true;
}
