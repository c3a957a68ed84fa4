const two = (value: number) => String(value).padStart(2, '0').slice(-2);

/** Fills a pattern with a date's local time: "yyyy-MM-dd hh:mm:ss"; one letter alone takes no leading zero. */
export function timeFtt(pattern: string, date: Date): string {
  const fields: [RegExp, number][] = [
    [/M+/, date.getMonth() + 1],
    [/d+/, date.getDate()],
    [/h+/, date.getHours()],
    [/m+/, date.getMinutes()],
    [/s+/, date.getSeconds()],
    [/q+/, Math.floor(date.getMonth() / 3) + 1],
    [/S/, date.getMilliseconds()],
  ];
  let text = pattern.replace(/y+/, ({ length }) => String(date.getFullYear()).slice(-length));
  for (const [letters, value] of fields)
    text = text.replace(letters, ({ length }) => (length > 1 ? two(value) : String(value)));
  return text;
}

/** A period as text; both ends are given in seconds: "2021.08.12-2021.08.19". */
export const timeSpan = (pattern: string, from: number, to: number, dash = '-') =>
  [from, to].map((time) => timeFtt(pattern, new Date(time * 1000))).join(dash);

export interface TimeParts {
  day: number;
  hours: number;
  min: number;
  sec: number;
}

/** The time between two moments in seconds, split into parts. If it is negative, all parts are. */
export function timeDiffno(from: number, to: number): TimeParts {
  const gap = to - from;
  // "+ 0" turns the -0 of a tiny negative gap into 0.
  const whole = (value: number) => Math.trunc(value) + 0;
  return {
    day: whole(gap / 86400),
    hours: whole((gap % 86400) / 3600),
    min: whole((gap % 3600) / 60),
    sec: whole(gap % 60),
  };
}

/** The same between two moments in milliseconds. */
export const timeDiff = (from: number, to: number) => timeDiffno(from / 1000, to / 1000);

/** A countdown as "hours:minutes:seconds"; it stays at zero once it has run out. */
export function formatTimeString(seconds: number): string {
  if (Number.isNaN(Number(seconds))) return '';
  const count = Math.max(0, Math.floor(Number(seconds) + 0.95));
  const parts = [Math.floor(count / 3600), Math.floor((count % 3600) / 60), count % 60];
  return parts.map((part) => String(part).padStart(2, '0')).join(':');
}
