import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { presence } from '~/engine/presence';
import type { NetworkManager } from './connections';

/** Seconds after the connection has opened until the player must be logged in, or have a seat. */
const TIMEOUT = 5;
/** On a slow line this takes up to twice as long as opening the connection. */
const SLOWNESS = 2;
/** Seconds between two checks of whether a hidden page is shown again. */
const HIDDEN_CHECK = 1;
/** If the connection is lost within these seconds after that, the attempt counts as failed. */
const STABLE_AFTER = 5;

/**
 * Restores a lost connection for a scene. It counts the attempts, and closes a connection over which the player doesn't
 * get in. The scene decides how long to pause between attempts, and what happens after too many.
 */
export class Recovery {
  /** The attempts since the last successful one, and when the latest started. */
  tries = 0;
  begun = 0;
  /** The timer of the next step: a new attempt, giving up the current one, or its success. */
  private next?: Timer;

  constructor(
    /** The component whose end stops the timers. */
    private readonly owner: Component,
    private readonly connection: NetworkManager,
  ) {}

  /**
   * Nobody looks at a hidden page: what it lost is reconnected when it is shown. Otherwise a phone in a pocket would
   * sign out its player, who plays on another device.
   */
  attempt() {
    if (presence.isHidden) {
      this.wait(HIDDEN_CHECK, () => this.attempt());
      return;
    }
    this.tries++;
    this.begun = clock.now;
    this.connection.reConnect();
  }

  /** Called when the connection is open and the login was sent. */
  awaitEntry() {
    const opening = this.tries ? clock.now - this.begun : 0;
    this.wait(Math.max(TIMEOUT, SLOWNESS * opening), () => this.connection.lose());
  }

  /** Called when the player is logged in or has a seat. */
  succeed() {
    this.wait(STABLE_AFTER, () => {
      this.tries = 0;
    });
  }

  /** Calls `run` after some seconds, unless another step comes first. */
  wait(seconds: number, run: () => void) {
    this.stop();
    this.next = this.owner.scheduleOnce(run, seconds);
  }

  stop() {
    this.next?.cancel();
  }
}
