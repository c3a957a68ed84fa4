import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';

/**
 * Tells the seconds that are left to a moment, now and with each one that passes; the last it tells is -1, behind the
 * whole 0. Those in which the phone slept have passed as well.
 */
export function countDown(owner: Component, seconds: number, tell: (left: number) => void): Timer {
  const end = clock.now + seconds;
  const timer = owner.schedule(() => {
    const left = Math.max(-1, Math.round(end - clock.now));
    if (left < 0) timer.cancel();
    tell(left);
  }, 1);
  tell(seconds);
  return timer;
}
