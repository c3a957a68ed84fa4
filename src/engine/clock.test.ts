/*
 * Drives the one shared clock with `advance`, so that hours pass without real waiting. Its time
 * and its waiting timers carry over from test to test, so each test ends the timers that would go
 * on.
 */
import { expect, test, vi } from 'vitest';
import { clock } from './clock';
import { log } from './log';

test('timers fire in the order of their times, repeating ones without drift', () => {
  const fired: string[] = [];
  clock.after(0.3, () => fired.push('late'));
  clock.after(0.1, () => fired.push('soon'));
  const every = clock.every(0.2, () => fired.push('tick'));
  clock.after(0.1, () => fired.push('same time, set later'));
  clock.after(0.05, () => {}).cancel();
  clock.advance(0.7);
  every.cancel();
  clock.advance(5);
  expect(fired).toEqual(['soon', 'same time, set later', 'tick', 'late', 'tick', 'tick']);
});

test('a timer that fails or sets itself again at once does not hold up the others', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  let rounds = 0;
  // Set from within a running timer, the delay of 0 becomes 0.001 s, so 0.1 s holds about 100
  // rounds.
  const again = () => {
    rounds++;
    if (rounds < 1e5) clock.after(0, again);
  };
  clock.after(0, again);
  clock.after(0.01, () => {
    throw new Error('broken');
  });
  const after = vi.fn();
  clock.after(0.02, after);
  clock.advance(0.1);
  expect(after).toHaveBeenCalledOnce();
  expect(error).toHaveBeenCalledOnce();
  expect(rounds).toBeLessThan(200);
  // The call still waiting now sets no further one, which ends the chain.
  rounds = 1e5;
  clock.advance(1);
  error.mockRestore();
});

test('after a long sleep a repeating timer skips what it missed', () => {
  const tick = vi.fn();
  const timer = clock.every(1, tick);
  // After the first call the next is due at 2 s, more than 5 s late, so it moves to 3600 s: two
  // calls in all.
  clock.advance(3600);
  timer.cancel();
  expect(tick.mock.calls.length).toBeLessThan(10);
});

test('a cancelled timer leaves nothing behind', () => {
  const { size } = clock;
  for (let timers = 0; timers < 9; timers++) clock.after(86_400, () => {}).cancel();
  expect(clock.size).toBe(size);
});
