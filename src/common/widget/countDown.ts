import type { Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';

/** Tells the seconds that are left, now and with each one that passes; the last it tells is -1, behind the whole 0. */
export function countDown(owner: Component, seconds: number, tell: (left: number) => void): Timer {
  let left = seconds;
  const timer = owner.schedule(() => {
    left--;
    if (left < 0) timer.cancel();
    tell(left);
  }, 1);
  tell(left);
  return timer;
}
