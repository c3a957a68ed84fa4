/*
 * Checks the collected activities as a whole: their numbers must differ, and the answers in a
 * running hall must reach the icons. A new activity is covered without a change here, since both
 * tests go through the list.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { loadScene } from '~/common/ui/screens';
import { log } from '~/engine/log';
import { connect, play, prepare, signIn } from '../../test/help/visitor';
import { ActivityIcon } from './ActivityIcon';
import { activities } from './activities';

beforeAll(prepare);

test('no two activities share a number', () => {
  // `findIndex` gives the first place of a number, so only a later activity with the same number
  // is left, and the failure names it.
  const twice = activities.filter(({ id }, at) => activities.findIndex((one) => one.id === id) !== at);
  expect(twice.map(({ name }) => name)).toEqual([]);
});

test('everything that an activity follows is requested and answered, and controls its red dot', async () => {
  connect(1);
  const { signOut } = signIn();
  const warnings = vi.spyOn(log.sink, 'warn').mockImplementation(() => {});
  // Kept before the spy replaces it, because the spy still has to change the icon after noting the
  // fields.
  const { setState } = ActivityIcon.prototype;
  const changed = new Set<string>();
  vi.spyOn(ActivityIcon.prototype, 'setState').mockImplementation(function (this: ActivityIcon, news) {
    for (const field of Object.keys(news)) changed.add(`${this.face.name}.${field}`);
    setState.call(this, news);
  });
  loadScene('hallLayer');
  await play(1);
  // `true` marks what needs no answer, and the filter below drops it. The bounty activity, for
  // example, must yield both `bounty.isThere` and `bounty.isWaiting`.
  const expected = activities.flatMap(({ name, dot, isThereFromStart }) => [
    isThereFromStart || `${name}.isThere`,
    dot === 'none' || `${name}.isWaiting`,
  ]);
  const missing = expected.filter((field) => typeof field === 'string' && !changed.has(field));
  expect([missing, warnings.mock.calls]).toEqual([[], []]);
  signOut();
});
