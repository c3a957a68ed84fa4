import { session } from '~/config/state';
import type { Component } from '~/engine/component';
import { serverTime } from '../tool/serverTime';

/** Seconds to wait after the beginning of a day or an hour: by then it has begun for the servers, too. */
const EARLIEST = 5;
/** Each player waits up to this many seconds more, or the servers would get the requests of all at once. */
const SPREAD = 90;
const delay = () => EARLIEST + (session.MyUserInfo.pid % SPREAD);

/** Calls `run` for each new day (or hour), even if the phone slept when it began. */
const onNew = (startOf: (time: Date) => number) => (follower: Pick<Component, 'schedule'>, run: () => void) => {
  const current = (late = 0) => startOf(new Date(serverTime.now() - 1000 * late));
  let known = current();
  follower.schedule(() => {
    // An answer may have corrected the time: the day had begun only on the device, and is still to come.
    known = Math.min(known, current());
    const begun = current(delay());
    if (begun <= known) return;
    known = begun;
    run();
  }, 1);
};

/**
 * Calls `run` for each day that begins while the component lives: things that the servers grant once a day are due
 * again.
 */
export const onNewDay = onNew((time) => time.setHours(0, 0, 0, 0));
/** The same for each hour. */
export const onNewHour = onNew((time) => time.setMinutes(0, 0, 0));
