import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import type { NetworkManager } from './connections';

/**
 * Seconds from the open connection until the player must be in: in the hall, or at a table. A slow line may need more,
 * so each further attempt gets that many again, up to the limit.
 */
const PATIENCE = 5;
const LONGEST_PATIENCE = 20;
/** If the connection is lost within these seconds after that, the attempt counts as failed. */
const LASTING = 5;

/**
 * Restores a lost connection for a scene. It counts the attempts, and closes a connection over which the player doesn't
 * get in. The scene decides how long to pause between attempts, and what happens after too many.
 */
export class Recovery {
  /** The attempts since the last one that lasted, and when the latest one began. */
  tries = 0;
  begun = 0;
  /** Starts the next attempt, gives up the current one, or decides that one has lasted. */
  private next?: Timer;

  constructor(
    /** The part of the scene that the timers end with. */
    private readonly owner: Component,
    private readonly connection: NetworkManager,
  ) {}

  attempt() {
    this.tries++;
    this.begun = clock.now;
    this.connection.reConnect();
  }

  /** The connection is open, and the player has asked to get in. */
  awaitEntry() {
    const seconds = Math.min(PATIENCE * Math.max(this.tries, 1), LONGEST_PATIENCE);
    this.wait(seconds, () => this.connection.lose());
  }

  /** The player is in. */
  succeed() {
    this.wait(LASTING, () => {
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
