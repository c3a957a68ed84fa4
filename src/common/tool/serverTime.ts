import { clock } from '~/engine/clock';
import { presence } from '~/engine/presence';

/** Unix seconds of the years 2017 to 2286. Smaller numbers are counts, larger ones milliseconds. */
const isTime = (seconds: number) => seconds > 1.5e9 && seconds < 1e10;

/**
 * The servers' time: the device's clock, corrected. Everything that counts days, weeks or hours uses it, since a phone
 * may be set to any day, but rewards follow the servers' days.
 */
class ServerTime {
  /** How many whole seconds the servers are ahead of the device. */
  private ahead = 0;

  /**
   * Takes the time from a server's message, in Unix seconds. Right after a sleep, messages may be old and are ignored.
   */
  learn(seconds = 0) {
    if (isTime(seconds) && !presence.isAway) this.ahead = Math.floor(seconds) - Math.floor(clock.date() / 1000);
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
