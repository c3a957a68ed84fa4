/*
 * Pins down the exact output of the text helpers and the daily counters kept in storage. Several
 * tests run a list of cases through one loop, so a new case is one more line in its list. Dates
 * are built from local parts, which keeps the results the same in any time zone. The last test
 * also replaces the shared clock and writes to storage, so its steps build on each other and it
 * puts the clock back at the end.
 */
import { expect, test } from 'vitest';
import { clock } from '~/engine/clock';
import { storage } from '~/engine/storage';
import { OnceGoldSplit } from '../goods/goodsText';
import { addRecordDayTimes, isDayMaxTimes } from './dayTimes';
import {
  compareVersion,
  FormatNumberToString,
  FormatNumToString,
  FormatNumToStringBW,
  FormatNumToStringSW,
  FormatNumToStringYi,
  FormotGameNickName,
} from './format';
import { parseTable } from './table';
import { formatTimeString, timeDiffno, timeFtt } from './time';

test('numbers are cut to their unit, never rounded', () => {
  // 19,999 shows the cut: 1.9999 gives 1.99万, where rounding would give 2万. A given plus sign goes
  // in front of the finished text, even before a minus.
  const cases: [text: string, expected: string][] = [
    [FormatNumToString(9999), '9999'],
    [FormatNumToString(10_000), '1万'],
    [FormatNumToString(19_999), '1.99万'],
    [FormatNumToString(11_600), '1.16万'],
    [FormatNumToString(99_999_999), '9999.99万'],
    [FormatNumToString('150000000'), '1.5亿'],
    [FormatNumToString(-12_345, '+'), '+-1.23万'],
    [FormatNumToString(0), '0'],
    [FormatNumToString('abc'), ''],
    [FormatNumToString(''), ''],
    [FormatNumToStringSW(99_999), '99999'],
    [FormatNumToStringSW(100_000), '10万'],
    [FormatNumToStringBW(999_999), '999999'],
    [FormatNumToStringYi(99_999_999), '99999999'],
    [FormatNumberToString(1_234_567), '1,234,567'],
    [FormatNumberToString(1_234_567, false), '1,234,567.00'],
    [FormatNumberToString(1234.5, false), '1,234.5'],
    [FormatNumberToString(-123_456), '-123,456'],
    [FormatNumberToString('12,345'), '12,345'],
  ];
  for (const [text, expected] of cases) expect(text).toBe(expected);
});

test('names are cut to a width and never through a character', () => {
  // The emoji takes two UTF-16 units, so a cut by units could leave half of it. It has to go
  // whole.
  const cases: [name: string | null, expected: string][] = [
    ['abcdefgh', 'abcdefgh'],
    ['abcdefghij', 'abcdefgh..'],
    ['一二三四五', '一二三四五'],
    ['一二三四五六', '一二三四五..'],
    ['a一二三四五', 'a一二三四..'],
    ['一二三四a😀', '一二三四a..'],
    [null, ''],
  ];
  for (const [name, expected] of cases) expect(FormotGameNickName(name)).toBe(expected);
});

test('versions compare by their numbers', () => {
  // As text, 1.0.10 would sort below 1.0.6, because 1 comes before 6.
  expect(compareVersion('1.0.10', '1.0.6')).toBe(true);
  expect(compareVersion('1.0.2', '1.0.6')).toBe(false);
  expect(compareVersion('1.0.6', '1.0.6')).toBe(true);
  // A version that lacks a part doesn't count as the older one.
  expect(compareVersion('1.0', '1.0.6')).toBe(true);
});

test('dates and countdowns', () => {
  const date = new Date(2024, 2, 5, 7, 8, 9, 12);
  const patterns = { 'yyyy.MM.dd': '2024.03.05', 'MM/dd hh:mm:ss': '03/05 07:08:09', 'mm:ss': '08:09', 'M/d': '3/5' };
  for (const [pattern, text] of Object.entries(patterns)) expect(timeFtt(pattern, date)).toBe(text);

  // 0.95 is added before rounding down: 10.04 becomes 10.99 and shows 10, 10.5 becomes 11.45 and
  // shows 11. Hours don't wrap into days.
  const counts: [seconds: number, text: string][] = [
    [0, '00:00:00'],
    [86_399, '23:59:59'],
    [10.04, '00:00:10'],
    [10.5, '00:00:11'],
    [360_000, '100:00:00'],
    [-5, '00:00:00'],
    [Number.NaN, ''],
  ];
  for (const [seconds, text] of counts) expect(formatTimeString(seconds)).toBe(text);

  // 90,061 is 86,400 + 3,600 + 60 + 1, one of each part.
  expect(timeDiffno(0, 90_061)).toEqual({ day: 1, hours: 1, min: 1, sec: 1 });
  expect(timeDiffno(90_061, 0)).toEqual({ day: -1, hours: -1, min: -1, sec: -1 });
  // Half a second backwards truncates to -0, which toEqual tells apart from 0.
  expect(timeDiffno(0.5, 0)).toEqual({ day: 0, hours: 0, min: 0, sec: 0 });
});

test('a list of goods is read whole, with or without a separator at its end', () => {
  const goods = [
    { goodsID: 1001, goodsCount: 7 },
    { goodsID: 1203, goodsCount: 10 },
  ];
  // If an ID comes twice, its last count wins: 7, not 5. The result starts with 1001 even where
  // the text starts with 1203.
  for (const text of ['1001:5|1001:7|1203:10|', '1203:%310|1001:7']) expect(OnceGoldSplit(text)).toEqual(goods);
  expect(OnceGoldSplit('')).toEqual([]);
});

test('a table gives a record for each line, short ones included', () => {
  // The line break at the end leaves an empty last line, which becomes the third record.
  expect(parseTable('id|name\n1|gold\n2\n')).toEqual([
    { id: '1', name: 'gold' },
    { id: '2', name: undefined },
    { id: '', name: undefined },
  ]);
});

test('daily counts are kept for each player and start anew each day', () => {
  const { date } = clock;
  clock.date = () => new Date(2024, 2, 5).getTime();
  // The stored text is the date followed by one digit for the count: three times on 4 March, the
  // day before the clock's.
  storage.set('7_tag', '202403043');
  expect(isDayMaxTimes(7, 'tag', 1)).toBe(false);
  for (let i = 0; i < 12; i++) addRecordDayTimes(7, 'tag');
  expect(isDayMaxTimes(7, 'tag', 0)).toBe(true);
  expect(isDayMaxTimes(8, 'tag', 1)).toBe(false);
  // A tenth time must not run into the date.
  expect(storage.get('7_tag')).toBe('202403059');
  // The second was stored while the device's clock was a year ahead.
  for (const useless of ['damaged', '202503053']) {
    storage.set('7_tag', useless);
    expect(isDayMaxTimes(7, 'tag', 1)).toBe(false);
  }
  clock.date = date;
});
