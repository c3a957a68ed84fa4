/*
 * Gives `checkName` one canned answer per row and notes which callback ran. 'stays' is the
 * starting value, so it remains if neither did.
 */
import { expect, test, vi } from 'vitest';
import { ports } from '~/engine/ports';
import { checkName } from './nameCheck';

// The first row goes on despite its mark of 1, because the warning makes the JSON unreadable and
// `room` tolerates that; `payment` doesn't.
test.each<[check: Parameters<typeof checkName>[0], status: number, answer: string, result: string]>([
  ['room', 200, '<b>Warning</b>{"code":0,"is_vip_card":1}', 'goes on'],
  ['room', 200, '{"code":0,"is_vip_card":"1"}', 'proves'],
  ['room', 200, '{"code":3}', 'goes on'],
  ['room', 500, '', 'stays'],
  ['payment', 200, '<b>Warning</b>{"code":0}', 'stays'],
  ['payment', 200, '{"code":0,"is_pay_card":0}', 'goes on'],
])('%s: after status %i with %s the player %s', async (check, status, text, result) => {
  vi.spyOn(ports, 'request').mockResolvedValue({ status, text });
  let done = 'stays';
  checkName(check, { prove: () => (done = 'proves'), goOn: () => (done = 'goes on') });
  await new Promise(setImmediate);
  expect(done).toBe(result);
});
