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

/** Shows a node for so long from now, also one that is shown already. */
export function showFor(node: Node, seconds: number) {
  node.active = true;
  node.stopAllActions();
  const hide = () => {
    node.active = false;
  };
  performWithDelay(node, hide, seconds);
}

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

/** Tells the seconds that are left, now and after each, and acts once none is. */
export function countOut(node: Node, seconds: number, tell: (left: number) => void, act: () => void): Running {
  let left = seconds;
  tell(left);
  const counting = ndoeScheduleGlobal(node, 1, () => {
    tell(--left);
    if (left > 0) return;
    node.stopAction(counting);
    act();
  });
  return counting;
}

export const unNdoeScheduleGlobal = (node: Node, timer: Running | null | undefined) => node.stopAction(timer);
