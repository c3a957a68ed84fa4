import { clock } from './clock';

export const DAY = 86_400;
export const WEEK = 7 * DAY;

/** Now, in the seconds that messages count. */
export const seconds = () => Math.floor(clock.date() / 1000);

/** When this day began, or one that many days away, by the calendar of this machine. */
export function startOfDay(days = 0) {
  const date = new Date(clock.date());
  date.setHours(0, 0, 0, 0);
  date.setDate(date.getDate() + days);
  return date.getTime() / 1000;
}

/** When this week began: on Monday. */
export const startOfWeek = () => startOfDay(-((new Date(clock.date()).getDay() + 6) % 7));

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
