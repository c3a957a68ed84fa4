import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import type { NetworkManager } from './connections';

/**
 * Seconds after the connection has opened until the player must be logged in, or have a seat. Each login that takes too
 * long gives the next one more time, so that even on a busy server all players get in.
 */
const TIMEOUT = { first: 5, more: 5, most: 20 };
/** On a slow line, the login may take this many times as long as opening the connection. */
const SLOWNESS = 2;
/** Seconds between two checks of whether a hidden page is shown again. */
const HIDDEN_CHECK = 1;
/** An attempt whose connection is lost within these seconds after the login counts as failed. */
const STABLE_AFTER = 5;
/** The most seconds that chance adds to a pause: before the first attempt, the second, and each later one. */
const CHANCE = [0, 1, 4];

/**
 * Restores a lost connection for a scene. It counts the attempts, and closes a connection over which the player doesn't
 * get in. The scene decides how long to pause between attempts, and when to give up.
 */
export class Recovery {
  /** The attempts since the last successful one, and when the first and the latest of them started. */
  tries = 0;
  private since = 0;
  begun = 0;
  private timeout = TIMEOUT.first;
  /** The timer of the next step: a new attempt, giving up the current one, or its success. */
  private next?: Timer;

  constructor(
    /** The component whose end stops the timers. */
    private readonly owner: Component,
    private readonly connection: NetworkManager,
  ) {}

  /** Seconds since the first attempt. */
  get duration() {
    return this.tries ? clock.now - this.since : 0;
  }

  /**
   * Calls `run` after the pause. Its random part spreads the players of a restarted server, who have all lost their
   * connections in the same instant.
   */
  pause(seconds: number, run: () => void) {
    const chance = CHANCE[this.tries] ?? CHANCE.at(-1)!;
    this.wait(seconds + chance * ports.random(), run);
  }

  /**
   * Nobody looks at a hidden page: what it lost is reconnected when it is shown. Otherwise a phone in a pocket would
   * sign out its player, who plays on another device.
   */
  attempt() {
    if (presence.isHidden) {
      this.wait(HIDDEN_CHECK, () => this.attempt());
      return;
    }
    this.begun = clock.now;
    if (!this.tries++) this.since = this.begun;
    this.connection.reConnect();
  }

  /** Called when the connection is open and the login was sent. */
  awaitEntry() {
    const opening = this.tries ? clock.now - this.begun : 0;
    this.wait(Math.max(this.timeout, SLOWNESS * opening), () => {
      this.timeout = Math.min(this.timeout + TIMEOUT.more, TIMEOUT.most);
      this.connection.lose();
    });
  }

  /** Called when the player is logged in or has a seat. */
  succeed() {
    this.wait(STABLE_AFTER, () => {
      this.tries = 0;
      this.timeout = TIMEOUT.first;
    });
  }

  stop() {
    this.next?.cancel();
  }

  /** Calls `run` after some seconds, unless another step comes first. */
  private wait(seconds: number, run: () => void) {
    this.stop();
    this.next = this.owner.scheduleOnce(run, seconds);
  }
}
