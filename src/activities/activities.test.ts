import { beforeAll, expect, test, vi } from 'vitest';
import { loadScene } from '~/common/ui/screens';
import { log } from '~/engine/log';
import { connect, play, prepare, signIn } from '../../test/help/visitor';
import { ActivityIcon } from './ActivityIcon';
import { activities } from './activities';

beforeAll(prepare);

test('each activity has a number of its own', () => {
  const twice = activities.filter(({ id }, at) => activities.findIndex((one) => one.id === id) !== at);
  expect(twice.map(({ name }) => name)).toEqual([]);
});

test('what an activity follows is asked for, answered and heard, and tells of its red dot', async () => {
  connect(1);
  const { signOut } = signIn();
  const warnings = vi.spyOn(log.sink, 'warn').mockImplementation(() => {});
  const { tell } = ActivityIcon.prototype;
  const told = new Set<string>();
  vi.spyOn(ActivityIcon.prototype, 'tell').mockImplementation(function (this: ActivityIcon, news) {
    for (const field of Object.keys(news)) told.add(`${this.face.name}.${field}`);
    tell.call(this, news);
  });
  loadScene('hallLayer');
  await play(1);
  const expected = activities.flatMap(({ name, dot, isThereFromStart }) => [
    isThereFromStart || `${name}.isThere`,
    dot === 'none' || `${name}.isWaiting`,
  ]);
  const untold = expected.filter((field) => typeof field === 'string' && !told.has(field));
  expect([untold, warnings.mock.calls]).toEqual([[], []]);
  signOut();
});
