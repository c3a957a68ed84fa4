import { attempt } from './log';

/** A timer bound to no node; it outlives scenes until it is cancelled or has fired. */
export interface Timer {
  cancel(): void;
}

interface Entry extends Timer {
  due: number;
  every: number | null;
  run: () => void;
  live: boolean;
  isOutside: boolean;
}

/** A timer set by a timer waits at least this long, or one that sets itself anew without delay would never return. */
const SHORTEST = 0.001;
/** Sixty frames of a sixtieth are a second, whatever their sum in binary. */
export const ROUNDING = 1e-9;
/** A repeating timer that fell further behind than this (a sleeping phone) skips what it missed. */
const MAX_ARREARS = 5;

/** The one clock. Everything that waits, waits on it, so a test can step through hours in a moment. */
class Clock {
  /** Seconds since the start, in engine time: never runs backwards. */
  now = 0;
  /** The calendar's time in milliseconds: a port, so that a stepped run can have its own days. */
  date: () => number = Date.now;
  private queue: Entry[] = [];
  private isRunning = false;

  /** One that is outside, of a server in the same process, goes on while the program sleeps. */
  after(seconds: number, run: () => void, isOutside = false): Timer {
    return this.add(seconds, null, run, isOutside);
  }

  /** Calls again and again, first after one interval. */
  every(seconds: number, run: () => void, isOutside = false): Timer {
    return this.add(seconds, seconds, run, isOutside);
  }

  /** From now on the calendar only moves with the clock: for whoever lets the time pass himself. */
  holdCalendar() {
    const start = this.date() - this.now * 1000;
    this.date = () => start + this.now * 1000;
  }

  /** Time in which the program stood still: it is over, but nobody has waited through it. */
  sleep(seconds: number) {
    for (const entry of this.queue) if (!entry.isOutside) entry.due += seconds;
    this.queue.sort((a, b) => a.due - b.due);
    this.advance(seconds);
  }

  advance(seconds: number) {
    const target = this.now + seconds;
    for (let next = this.queue[0]; next && next.due <= target + ROUNDING; next = this.queue[0]) {
      this.queue.shift();
      if (!next.live) continue;
      this.now = Math.max(this.now, Math.min(next.due, target));
      if (next.every === null) next.live = false;
      else {
        next.due += Math.max(next.every, SHORTEST);
        if (target - next.due > Math.max(MAX_ARREARS, next.every)) next.due = target;
        this.insert(next);
      }
      this.isRunning = true;
      attempt('timer', next.run);
      this.isRunning = false;
    }
    this.now = target;
  }

  /** Timers still waiting. */
  get size() {
    return this.queue.reduce((count, entry) => count + Number(entry.live), 0);
  }

  private add(seconds: number, every: number | null, run: () => void, isOutside: boolean) {
    const entry: Entry = {
      due: this.now + Math.max(this.isRunning ? SHORTEST : 0, seconds),
      every,
      run,
      live: true,
      isOutside,
      cancel() {
        this.live = false;
        // It may have hours to go, and would keep a whole room in memory.
        this.run = () => {};
      },
    };
    this.insert(entry);
    return entry;
  }

  /** Keeps the queue sorted; equal times keep the order in which they were set. */
  private insert(entry: Entry) {
    let at = this.queue.length;
    while (at > 0 && this.queue[at - 1]!.due > entry.due) at--;
    this.queue.splice(at, 0, entry);
  }
}
export const clock = new Clock();
