import { clock } from './clock';
import { bus } from './events';
import { Node } from './node';

/** A longer gap between two signs of life, in seconds, was a sleep: hidden pages still have one each second. */
const NAP = 3;
/** Seconds that the sky flies on at most. Behind a longer sleep nothing in it is as it was. */
const LONGEST_FLIGHT = 60;

/**
 * Knows whether the player can see the game. A page or an app that he leaves is hidden, and goes on; when the phone
 * sleeps, the program stands still without a word, and finds out by the calendar.
 */
class Presence {
  isHidden = false;
  /** Behind a sleep, until the next frame: all that happened meanwhile is told at once. */
  private isWaking = false;
  private hiddenAt = 0;
  /** By the calendar; nothing where no page draws frames. */
  private lastSign?: number;

  /** Nobody sees or hears what happens now. */
  get isAway() {
    return this.isHidden || this.isWaking;
  }

  hide() {
    if (this.isHidden) return;
    this.isHidden = true;
    this.hiddenAt = clock.date();
    bus.fire('onHideGame');
  }

  show() {
    if (!this.isHidden) return;
    this.wake();
    this.isHidden = false;
    bus.fire('onShowGame');
    this.welcome((clock.date() - this.hiddenAt) / 1000);
  }

  /** Each frame of a page, with the seconds since the last one; gives those in which the program was awake. */
  frame(seconds: number) {
    this.lastSign ??= clock.date();
    this.wake();
    const awake = this.isWaking ? 0 : Math.min(seconds, NAP);
    this.isWaking = false;
    return awake;
  }

  /**
   * Lets the slept time pass, if there was any. Frames do it, and each word from a socket: often the first thing that a
   * program hears behind a sleep is that its connection was lost.
   */
  wake() {
    if (this.lastSign === undefined) return;
    const slept = (clock.date() - this.lastSign) / 1000;
    this.lastSign = clock.date();
    if (slept <= NAP) return;
    this.isWaking = true;
    this.sleep(slept);
  }

  /** Time in which the program stood still. Nobody has waited through it, but the sky has flown on. */
  sleep(seconds: number) {
    clock.sleep(seconds);
    Node.stepAll(Math.min(seconds, LONGEST_FLIGHT), false);
    if (!this.isHidden) this.welcome(seconds);
  }

  /** The calendar may have been set back meanwhile. */
  private welcome(seconds: number) {
    bus.fire('onReturn', { seconds: Math.max(0, seconds) });
  }
}
export const presence = new Presence();
