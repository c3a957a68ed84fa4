import { call, forever, sequence, wait } from '~/engine/actions';
import type { Node, Running } from '~/engine/node';

// Timers that are actions of a node: they pause while it is hidden, and end with it or with `stopAllActions`.

export const performWithDelay = (node: Node, run: (() => void) | null | undefined, seconds: number): Running =>
  node.runAction(
    sequence(
      wait(seconds),
      call(() => run?.()),
    ),
  );

/** Shows a node for some seconds. If it is visible already, they begin anew. */
export function showFor(node: Node, seconds: number) {
  node.active = true;
  node.stopAllActions();
  const hide = () => {
    node.active = false;
  };
  performWithDelay(node, hide, seconds);
}

/** Calls `run` after each interval. */
export const ndoeScheduleGlobal = (node: Node, seconds: number, run: () => void): Running =>
  node.runAction(
    forever(
      sequence(
        wait(seconds),
        call(() => run()),
      ),
    ),
  );

/** For callers outside the game. */
export const unNdoeScheduleGlobal = (node: Node, timer: Running | null | undefined) => node.stopAction(timer);
