/*
 * Checks when a popup counts as new again, by replacing the shared clock with fixed days.
 */
import { afterAll, expect, test } from 'vitest';
import { clock } from '~/engine/clock';
import { isNewDay, isNewWeek, noteDay, noteWeek } from './lastShown';

/**
 * Kept so that the real clock can be put back after the tests.
 */
const { date } = clock;
afterAll(() => {
  clock.date = date;
});
const goTo = (day: string) => {
  clock.date = () => new Date(`${day}T12:00:00`).getTime();
};

// Weeks begin on Sunday. The 1st and the 8th are Sundays, so a popup noted on the 4th stays old
// through Saturday the 7th.
test.each([
  ['2026-03-04', '2026-03-07', false],
  ['2026-03-04', '2026-03-08', true],
  ['2026-03-04', '2026-03-11', true],
  ['2026-03-01', '2026-03-07', false],
  ['2026-03-01', '2026-03-08', true],
])('a popup shown in the week of %s appears again on %s: %s', (shown, later, isNew) => {
  goTo(shown);
  noteWeek();
  expect(isNewWeek()).toBe(false);
  goTo(later);
  expect(isNewWeek()).toBe(isNew);
});

test('a day ends at midnight', () => {
  goTo('2026-03-05');
  expect(isNewDay('test')).toBe(true);
  noteDay('test');
  expect(isNewDay('test')).toBe(false);
  goTo('2026-03-06');
  expect(isNewDay('test')).toBe(true);
});
