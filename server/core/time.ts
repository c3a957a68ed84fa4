import { clock } from './clock';

export const DAY = 86_400;

/** Now, in seconds, as in messages. */
export const seconds = () => Math.floor(clock.date() / 1000);

/**
 * When today began, or the day that many days from now, in seconds. It follows this machine's calendar, since days with
 * a clock change are longer or shorter. With an `hour`, days begin at that hour.
 */
export function startOfDay(days = 0, hour = 0) {
  const date = new Date(clock.date());
  const isBefore = date.getHours() < hour;
  date.setHours(hour, 0, 0, 0);
  date.setDate(date.getDate() + days - Number(isBefore));
  return date.getTime() / 1000;
}

/** The same hour on the day before a time, both in seconds. */
export function dayBefore(time: number) {
  const date = new Date(time * 1000);
  return date.setDate(date.getDate() - 1) / 1000;
}

/** When this week began, on Sunday, or the week that many weeks from now. */
export const startOfWeek = (weeks = 0) => startOfDay(7 * weeks - new Date(clock.date()).getDay());

/** When this month began, or the month that many months from now. */
export function startOfMonth(months = 0) {
  const date = new Date(clock.date());
  return new Date(date.getFullYear(), date.getMonth() + months).getTime() / 1000;
}

/** Number of midnights between a time and now. */
export function daysSince(time: number) {
  const date = new Date(time * 1000);
  date.setHours(0, 0, 0, 0);
  return Math.round((startOfDay() - date.getTime() / 1000) / DAY);
}
