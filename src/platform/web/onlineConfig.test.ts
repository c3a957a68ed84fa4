/*
 * Counts the tries of `loadOnlineConfig` while a faked platform first stays silent and then
 * answers.
 */
import { expect, test, vi } from 'vitest';
import { online } from '~/config/state';
import { clock } from '~/engine/clock';
import { loadOnlineConfig } from './onlineConfig';
import { WebPlatform } from './WebPlatform';

test('while the platform is down, however often the switches are wanted, one series of tries goes on', () => {
  const tries = vi.spyOn(WebPlatform, 'syncOnlineConfig').mockImplementation((_, noAnswer) => noAnswer?.());
  for (let openings = 0; openings < 5; openings++) loadOnlineConfig();
  tries.mockClear();
  // Each opening cancelled the timer before it, so one try is due after 3 seconds. The next, 6
  // seconds later, succeeds and ends the series: two calls in all.
  clock.advance(3);
  expect(tries).toHaveBeenCalledOnce();
  tries.mockImplementation((handler) => handler?.(true, { code: 0, wx_pay: 1 }));
  clock.advance(200);
  expect([tries.mock.calls.length, online.payChannel]).toEqual([2, 1]);
});
