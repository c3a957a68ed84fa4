type Amount = number | string | null | undefined;

const toNumber = (value: Amount) => (value === '' || value == null ? Number.NaN : Number(value));

/** Cuts to two decimals without rounding. Whole hundredths avoid errors of binary fractions. */
const cut = (value: number, unit: number) => Math.floor(value / (unit / 100)) / 100;

/**
 * Shortens large numbers: in ten thousands (万) from `wanFrom` on, in hundred millions (亿) from 1e8 on. '' if it is no
 * number.
 */
const inUnits =
  (wanFrom: number) =>
  (value: Amount, prefix: string | false = ''): string => {
    const number = toNumber(value);
    if (Number.isNaN(number)) return '';
    const size = Math.abs(number);
    const text = size >= 1e8 ? `${cut(size, 1e8)}亿` : size >= wanFrom ? `${cut(size, 1e4)}万` : String(size);
    return (prefix || '') + (number < 0 ? '-' : '') + text;
  };

export const FormatNumToString = inUnits(1e4);
export const FormatNumToStringSW = inUnits(1e5);
/** For callers outside the game. */
export const FormatNumToStringBW = inUnits(1e6);
/** Hundred millions only. */
export const FormatNumToStringYi = inUnits(1e8);

/** Adds thousands separators and, unless `whole`, the decimals: "1,234,567.00". */
export function FormatNumberToString(value: number | string, whole = true): string {
  const [integer = '', decimals = '00'] = String(value).replaceAll(',', '').split('.');
  const grouped = integer.replace(/\B(?=(\d{3})+$)/g, ',');
  return whole ? grouped : `${grouped}.${decimals}`;
}

/** Marks that turn the direction of writing around. */
const DIRECTIONS = /[\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;
const BREAKS = /[\t-\r\u0085\u2028\u2029]+/g;

/** A name on one line, in the order in which it was written. */
export const oneLine = (name: string) => name.replace(DIRECTIONS, '').replace(BREAKS, ' ');

/** Cuts a name to a display width, in which a Chinese character counts one and a half. */
export function FormotGameNickName(name: string | number | null | undefined, limit = 8): string {
  const text = String(name ?? '');
  let width = 0;
  for (let at = 0; at < text.length; at++) {
    width += text.charCodeAt(at) > 127 ? 1.5 : 1;
    if (width < limit) continue;
    const kept = text.slice(0, width === limit ? at + 1 : at);
    // Half a surrogate pair would show as a box.
    return kept === text ? text : `${kept.replace(/[\ud800-\udbff]$/, '')}..`;
  }
  return text;
}

/** Whether version `a` is at least `b`. Anything but three numbers counts as new enough. */
export function compareVersion(a: string, b: string): boolean {
  const left = a.split('.');
  const right = b.split('.');
  if (left.length !== 3 || right.length !== 3) return true;
  const at = left.findIndex((part, index) => Number(part) !== Number(right[index]));
  return at < 0 || Number(left[at]) > Number(right[at]);
}
