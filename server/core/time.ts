import { clock } from './clock';

export const DAY = 86_400;

/** Now, in the seconds that messages count. */
export const seconds = () => Math.floor(clock.date() / 1000);

/**
 * When this day began, or one that many days away, by the calendar of this machine: in summer time some days are shorter.
 * What is settled in the evening has days that begin then.
 */
export function startOfDay(days = 0, hour = 0) {
  const date = new Date(clock.date());
  const isBefore = date.getHours() < hour;
  date.setHours(hour, 0, 0, 0);
  date.setDate(date.getDate() + days - Number(isBefore));
  return date.getTime() / 1000;
}

/** When this week began, on Sunday, or one that many weeks away. */
export const startOfWeek = (weeks = 0) => startOfDay(7 * weeks - new Date(clock.date()).getDay());

/** When this month began, or one that many months away. */
export function startOfMonth(months = 0) {
  const date = new Date(clock.date());
  return new Date(date.getFullYear(), date.getMonth() + months).getTime() / 1000;
}

/** Midnights between a time and now. */
export function daysSince(time: number) {
  const date = new Date(time * 1000);
  date.setHours(0, 0, 0, 0);
  return Math.round((startOfDay() - date.getTime() / 1000) / DAY);
}
