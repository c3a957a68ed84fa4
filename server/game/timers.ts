/*
 * Keeps track of pending timers, so that their owner can cancel them together.
 */
import type { Timer } from '~/engine/clock';
import { clock } from '../core/clock';

/** Timers that all end together. */
export class Timers {
  private readonly running = new Set<Timer>();

  after(seconds: number, run: () => void): Timer {
    const timer = clock.after(seconds, () => {
      // A timer that fires leaves the set first, so `end` cancels only pending ones.
      this.running.delete(timer);
      run();
    });
    this.running.add(timer);
    return timer;
  }

  end() {
    for (const timer of this.running) timer.cancel();
    this.running.clear();
  }
}
