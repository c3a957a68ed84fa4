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

/** Calls `show` with the seconds that are left, now and after each second, then `onEnd`. */
export function countOut(node: Node, seconds: number, show: (left: number) => void, onEnd: () => void): Running {
  let left = seconds;
  show(left);
  const counting = ndoeScheduleGlobal(node, 1, () => {
    show(--left);
    if (left > 0) return;
    node.stopAction(counting);
    onEnd();
  });
  return counting;
}

export const unNdoeScheduleGlobal = (node: Node, timer: Running | null | undefined) => node.stopAction(timer);
