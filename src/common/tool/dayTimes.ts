import { clock } from '~/engine/clock';
import { storage } from '~/engine/storage';

// How often a player did something today, for popups that open a few times a day only. The store holds one number for
// each player and tag: the date's digits, then the count as the last one.

/** The most that one digit can count. */
const MOST = 9;

/** Today as a number: 20240305. */
export function getDateNumber(): number {
  const today = new Date(clock.date());
  return today.getFullYear() * 10000 + (today.getMonth() + 1) * 100 + today.getDate();
}

const keyOf = (userId: number, tag: string) => `${userId}_${tag}`;

function read(userId: number, tag: string): number {
  const stored = Number(storage.get(keyOf(userId, tag))) || 0;
  return Math.max(stored, 10 * getDateNumber());
}

export const isDayMaxTimes = (userId: number, tag: string, limit?: number): boolean =>
  read(userId, tag) >= 10 * getDateNumber() + (limit || 3);

export function addRecordDayTimes(userId: number, tag: string) {
  const value = read(userId, tag);
  if (value % 10 < MOST) storage.set(keyOf(userId, tag), String(value + 1));
}
