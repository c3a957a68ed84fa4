import type { Component } from '~/engine/component';
import { between } from '../tool/random';
import { serverTime } from '../tool/serverTime';

/**
 * Seconds that a new part of time is old when a client asks for what it brings: each another moment, or the servers would
 * hear everybody at once, and none before the servers' own clock can have come there.
 */
const EARLIEST = 5;
const LATEST = 90;

/** Calls each time that another part of time has begun, also when the phone slept through its beginning. */
const onNew = (startOf: (time: Date) => number) => (follower: Component, run: () => void) => {
  const patience = 1000 * between(EARLIEST, LATEST);
  const current = (late = 0) => startOf(new Date(serverTime.now() - late));
  let known = current();
  follower.schedule(() => {
    // An answer may have told that the day was the device's, and is still to come.
    known = Math.min(known, current());
    const begun = current(patience);
    if (begun <= known) return;
    known = begun;
    run();
  }, 1);
};

/** Calls each time that a day has begun while the component lives: what the servers give once a day is there again. */
export const onNewDay = onNew((time) => time.setHours(0, 0, 0, 0));
/** The same for each hour. */
export const onNewHour = onNew((time) => time.setMinutes(0, 0, 0));
