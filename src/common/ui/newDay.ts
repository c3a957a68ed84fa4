import { clock } from '~/engine/clock';
import type { Component } from '~/engine/component';

/** So many milliseconds may the servers' clock be behind the device's. */
const GRACE = 3000;

/** Calls each time that another part of time has begun, also when the phone slept through its beginning. */
const onNew = (partOf: (time: Date) => string) => (follower: Component, run: () => void) => {
  const current = () => partOf(new Date(clock.date() - GRACE));
  let part = current();
  follower.schedule(() => {
    const begun = current();
    if (begun === part) return;
    part = begun;
    run();
  }, 1);
};

/** Calls each time that a day has begun while the component lives: what the servers give once a day is there again. */
export const onNewDay = onNew((time) => time.toDateString());
/** The same for each hour. */
export const onNewHour = onNew((time) => `${time.toDateString()} ${time.getHours()}`);
