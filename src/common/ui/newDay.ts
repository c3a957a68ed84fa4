import { session } from '~/config/state';
import type { Component } from '~/engine/component';
import { serverTime } from '../tool/serverTime';

/** So many seconds a new part of time is old, at least, when it is asked for: by then the servers have it in any case. */
const EARLIEST = 5;
/** Each player asks at a moment of his own within so many seconds, or the servers would hear everybody at once. */
const SPREAD = 90;
const patience = () => EARLIEST + (session.MyUserInfo.userID % SPREAD);

/** Calls each time that another part of time has begun, also when the phone slept through its beginning. */
const onNew = (startOf: (time: Date) => number) => (follower: Component, run: () => void) => {
  const current = (late = 0) => startOf(new Date(serverTime.now() - 1000 * late));
  let known = current();
  follower.schedule(() => {
    // An answer may have told that the day was the device's, and is still to come.
    known = Math.min(known, current());
    const begun = current(patience());
    if (begun <= known) return;
    known = begun;
    run();
  }, 1);
};

/** Calls each time that a day has begun while the component lives: what the servers give once a day is there again. */
export const onNewDay = onNew((time) => time.setHours(0, 0, 0, 0));
/** The same for each hour. */
export const onNewHour = onNew((time) => time.setMinutes(0, 0, 0));
