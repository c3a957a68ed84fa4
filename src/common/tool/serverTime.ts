import { clock } from '~/engine/clock';
import { presence } from '~/engine/presence';

/**
 * The servers' time: the device's clock, and how far that is off. Whatever counts days, weeks or hours asks here, since a
 * phone may be set to any day, and the servers pay by theirs.
 */
class ServerTime {
  /** How far the servers are ahead of the device, in whole seconds. */
  private ahead = 0;

  /** A server has said what time it is there, in Unix seconds. What is heard behind a sleep may be as old as that. */
  learn(seconds = 0) {
    if (seconds > 0 && !presence.isAway) this.ahead = Math.floor(seconds) - Math.floor(clock.date() / 1000);
  }

  /** In milliseconds. */
  now() {
    return clock.date() + this.ahead * 1000;
  }

  date() {
    return new Date(this.now());
  }
}
export const serverTime = new ServerTime();
