import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import type { Node, Running } from '~/engine/node';
import { ndoeScheduleGlobal } from './nodeTimers';

/**
 * Calls `show` with the seconds that are left, now and after each second. The last call has -1, one second after 0.
 * Time in which the phone sleeps counts as well.
 */
export function countDown(owner: Component, seconds: number, show: (left: number) => void): Timer {
  const end = clock.now + seconds;
  const timer = owner.schedule(() => {
    const left = Math.max(-1, Math.round(end - clock.now));
    if (left < 0) timer.cancel();
    show(left);
  }, 1);
  show(seconds);
  return timer;
}

/** The same, but it stops while the phone sleeps, and ends at 0 with `onEnd`. */
export function countDownAwake(node: Node, seconds: number, show: (left: number) => void, onEnd: () => void): Running {
  let left = seconds;
  show(left);
  const counting = ndoeScheduleGlobal(node, 1, () => {
    show(--left);
    if (left > 0) return;
    node.stopAction(counting);
    onEnd();
  });
  return counting;
}
