import { clock } from '~/engine/clock';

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
