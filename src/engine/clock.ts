import { attempt } from './log';

/** A timer that belongs to no node: it survives changes of scene until it fires or is cancelled. */
export interface Timer {
  cancel(): void;
}

interface Entry extends Timer {
  due: number;
  every: number | null;
  run: () => void;
  isOutside: boolean;
}

/**
 * The shortest wait, in seconds, of a timer that another timer sets. Without it, a timer that sets itself again with no
 * delay would block the game for ever.
 */
const SHORTEST = 0.001;
/** Times this close count as equal, in seconds: 60 frames of 1/60 s don't add up to exactly one second in binary. */
export const ROUNDING = 1e-9;
/** A repeating timer that is more than these seconds late, as after a sleep, skips the calls that it missed. */
const MAX_DELAY = 5;

/** The only clock: everything that waits uses it, so that a test can play hours in a moment. */
class Clock {
  /** Seconds since the start. They never go back. */
  now = 0;
  /** The calendar's time in milliseconds. Tests put their own here. */
  date: () => number = Date.now;
  private queue: Entry[] = [];
  private isRunning = false;

  /** Calls `run` once. `isOutside` is for a server in the same process: its timers go on while the client sleeps. */
  after(seconds: number, run: () => void, isOutside = false): Timer {
    return this.add(seconds, null, run, isOutside);
  }

  /** The same as a promise. */
  wait(seconds: number): Promise<void> {
    return new Promise((resolve) => this.after(seconds, resolve));
  }

  /** Calls `run` after each interval. */
  every(seconds: number, run: () => void, isOutside = false): Timer {
    return this.add(seconds, seconds, run, isOutside);
  }

  /** From now on the calendar moves only with this clock, for runs that step the clock themselves. */
  holdCalendar() {
    const start = this.date() - this.now * 1000;
    this.date = () => start + this.now * 1000;
  }

  /**
   * Adds time in which the program stood still. It doesn't count for the client's timers: they fire that much later.
   */
  sleep(seconds: number) {
    for (const entry of this.queue) if (!entry.isOutside) entry.due += seconds;
    this.queue.sort((a, b) => a.due - b.due);
    this.advance(seconds);
  }

  advance(seconds: number) {
    const target = this.now + seconds;
    for (let next = this.queue[0]; next && next.due <= target + ROUNDING; next = this.queue[0]) {
      this.queue.shift();
      this.now = Math.max(this.now, Math.min(next.due, target));
      if (next.every !== null) {
        next.due += Math.max(next.every, SHORTEST);
        if (target - next.due > Math.max(MAX_DELAY, next.every)) next.due = target;
        this.insert(next);
      }
      this.isRunning = true;
      attempt('timer', next.run);
      this.isRunning = false;
    }
    this.now = target;
  }

  /** How many timers are waiting. */
  get size() {
    return this.queue.length;
  }

  private add(seconds: number, every: number | null, run: () => void, isOutside: boolean) {
    const entry: Entry = {
      due: this.now + Math.max(this.isRunning ? SHORTEST : 0, seconds),
      every,
      run,
      isOutside,
      cancel: () => {
        // Countdowns to the next day begin anew with each message: left in the queue, they would slow the game down.
        const at = this.queue.indexOf(entry);
        if (at >= 0) this.queue.splice(at, 1);
        // The caller may keep the timer, and `run` would keep a whole room in memory.
        entry.run = () => {};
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
