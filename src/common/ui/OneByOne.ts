import type { Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { isCovered } from './screens';

/** A popup that opens by itself. */
export interface Turn {
  /** Whether it has a reason to open now. */
  isDue(): boolean;
  /** Opens it over the scene. */
  open(scene: Node): unknown;
}

/** Seconds between two checks of whether the scene is free. It must not flash up between two popups. */
const PERIOD = 0.01;

/**
 * Opens popups over its owner's scene, one after the other. The next one opens as soon as nothing covers the scene,
 * however the last one was closed.
 */
export class OneByOne {
  private turns: Turn[] = [];
  private looking?: Timer;

  constructor(private readonly owner: Component) {}

  /** Whether some are still to come. */
  get isWaiting() {
    return this.turns.length > 0;
  }

  begin(turns: Turn[]) {
    this.end();
    this.turns = [...turns];
    this.looking = this.owner.schedule(() => this.goOn(), PERIOD);
  }

  /** Opens no more popups. One that is open stays. */
  end() {
    this.looking?.cancel();
    this.turns = [];
  }

  private goOn() {
    while (this.turns.length && !isCovered()) {
      const { isDue, open } = this.turns.shift()!;
      if (!isDue()) continue;
      open(this.owner.node);
    }
    if (!this.turns.length) this.end();
  }
}
