/*
 * Checks how setters reach their listeners and how records look in the log. The first test drives
 * a model through its setters while listeners throw or unbind each other; the second passes a
 * record to `describe`.
 */
import { expect, test, vi } from 'vitest';
import { bus } from './events';
import { describe, log } from './log';
import { BindTool, observable } from './observable';

class BagModel extends observable('Bag', () => ({ score: 0, list: [] as number[] })) {}

test('a setter calls every listener at once, in order, even if the value is the same', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  const bag = new BagModel();
  const calls: string[] = [];
  const broken = BindTool.bind(bag, 'score', () => {
    throw new Error('broken');
  });
  const first = BindTool.bind(bag, 'score', ({ value }) => {
    calls.push(`first ${value}`);
    // Runs inside the first event, before `second` has had its turn, and that already keeps
    // `second` from being called.
    BindTool.unbind(second);
  });
  const second = BindTool.bind(bag, 'score', ({ value }) => calls.push(`second ${value}`));
  const before = bus.size;
  bag.setScore(5);
  bag.setScore(5);
  expect(calls).toEqual(['first 5', 'first 5']);
  expect([bag.score, bag.getScore(), bus.size, error.mock.calls.length]).toEqual([5, 5, before - 1, 2]);
  bag.list.push(1);
  // The reset takes a new list from the defaults and calls no listener, so `calls` stays at two.
  bag.resetFields();
  expect([bag.score, bag.list, calls.length]).toEqual([0, [], 2]);
  for (const handle of [broken, first, first]) BindTool.unbind(handle);
  error.mockRestore();
});

test('a record is logged without its secrets, even if it contains itself', () => {
  // Of the two `code` fields only the text is masked; the number 0 stays readable.
  const user: Record<string, unknown> = {
    name: 'a',
    accountpassword: 'x',
    code: '1234',
    answer: { code: 0, SessionId: 'y' },
  };
  user.self = user;
  expect(describe(user)).toBe(
    '{"name":"a","accountpassword":"***","code":"***","answer":{"code":0,"SessionId":"***"},"self":"(cycle)"}',
  );
  expect(describe(undefined)).toBe('undefined');
});
