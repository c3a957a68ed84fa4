import { clock } from './clock';
import { bus } from './events';
import { Node } from './node';

/** Seconds without any frame or event after which the phone must have slept: hidden pages still run once a second. */
const LONGEST_GAP = 3;
/** Seconds that targets fly on after a sleep, at most. After a longer one, none of them is left anyway. */
const MAX_FLIGHT = 60;

/**
 * Knows whether the player can see the game. A page or an app that he leaves is hidden, but runs on. A sleeping phone
 * stops the program without any event, so the calendar has to show it afterwards.
 */
class Presence {
  isHidden = false;
  /** True from waking up until the next frame, while the missed events arrive together. */
  private isWaking = false;
  private hiddenAt = 0;
  /** Seconds that the program stood still since the player was last here. */
  private slept = 0;
  /** When the program was last seen running, in milliseconds of the calendar. Undefined if no page draws frames. */
  private lastSign?: number;

  /** The player neither sees nor hears what happens now. */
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
    this.reportReturn((clock.date() - this.hiddenAt) / 1000);
  }

  /**
   * Runs in each frame of a page, with the seconds since the last one. Returns how many of them the program was awake.
   */
  frame(seconds: number) {
    this.lastSign ??= clock.date();
    this.wake();
    const awake = this.isWaking ? 0 : Math.min(seconds, LONGEST_GAP);
    this.isWaking = false;
    return awake;
  }

  /**
   * Detects a sleep and makes up for it. Each frame calls this, and so does each event of a socket: after a sleep, the
   * loss of the connection is often reported before the first frame.
   */
  wake() {
    if (this.lastSign === undefined) return;
    const slept = (clock.date() - this.lastSign) / 1000;
    this.lastSign = clock.date();
    if (slept <= LONGEST_GAP) return;
    this.isWaking = true;
    this.sleep(slept);
  }

  /** Makes up for seconds in which the program stood still: timers don't count them, but targets fly on. */
  sleep(seconds: number) {
    clock.sleep(seconds);
    Node.stepAll(Math.min(seconds, MAX_FLIGHT), false);
    this.slept += seconds;
    if (!this.isHidden) this.reportReturn(seconds);
  }

  /** Sends `onReturn`. The seconds are negative if the calendar was set back meanwhile. */
  private reportReturn(seconds: number) {
    const { slept } = this;
    this.slept = 0;
    bus.fire('onReturn', { seconds: Math.max(0, seconds), slept });
  }
}
export const presence = new Presence();
