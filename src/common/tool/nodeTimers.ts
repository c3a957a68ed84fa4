import { call, forever, sequence, wait } from '~/engine/actions';
import type { Node, Running } from '~/engine/node';

// Timers on a node's own line of actions: they wait while it is hidden, and end with it or with "stop all actions".

export const performWithDelay = (node: Node, run: (() => void) | null | undefined, seconds: number): Running =>
  node.runAction(
    sequence(
      wait(seconds),
      call(() => run?.()),
    ),
  );

/** Calls again and again, first after one interval. */
export const ndoeScheduleGlobal = (node: Node, seconds: number, run: () => void): Running =>
  node.runAction(
    forever(
      sequence(
        wait(seconds),
        call(() => run()),
      ),
    ),
  );

export const unNdoeScheduleGlobal = (node: Node, timer: Running | null | undefined) => node.stopAction(timer);
