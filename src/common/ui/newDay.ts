import { clock } from '~/engine/clock';
import type { Component } from '~/engine/component';

/** So many milliseconds may the servers' clock be behind the device's. */
const GRACE = 3000;
const today = () => new Date(clock.date() - GRACE).toDateString();

/**
 * Calls each time that a day has begun while the component lives, also when the phone slept through its midnight: what
 * the servers give once a day is there again.
 */
export function onNewDay(follower: Component, run: () => void) {
  let day = today();
  follower.schedule(() => {
    const begun = today();
    if (begun === day) return;
    day = begun;
    run();
  }, 1);
}
