import type { Point } from './actions';
import { clamp } from './clamp';
import { clock } from './clock';
import { attempt } from './log';
import type { Node } from './node';
import { view } from './view';

export interface Touch {
  readonly id: number;
  /** In the world: origin at the bottom left. */
  readonly x: number;
  readonly y: number;
  /** How far the finger has moved since its last event. */
  readonly dx: number;
  readonly dy: number;
  readonly start: Point;
  /** Takes the finger from all other listeners: they get a `cancel`. */
  steal(): void;
}

export interface TouchListener {
  start?(touch: Touch): void;
  move?(touch: Touch): void;
  /** The finger was lifted on the node. */
  end?(touch: Touch): void;
  /** The finger was lifted elsewhere, or another listener took it. */
  cancel?(touch: Touch): void;
  /** The wheel was turned over the node, towards the right and down. */
  wheel?(dx: number, dy: number): void;
  /** Nodes beneath this one, and its parents, get the touch as well. */
  passes?: boolean;
  /** Also gets touches that nodes inside this one keep: a scroll view needs those on its rows. */
  watches?: boolean;
  /**
   * Also gets fingers that came down while taps were ignored, if they stay down. For what follows a finger or makes way
   * for it, not for controls: such a finger was meant for what was there before.
   */
  late?: boolean;
  /** A shape other than the node's content rectangle. */
  hit?(world: Point): boolean;
  /**
   * For small controls: the least width and height of the area where a finger hits them, if it hits no other control.
   */
  reach?: number;
}

interface Taken {
  node: Node;
  listener: TouchListener;
}

const isControl = ({ listener }: Taken) => listener.reach !== undefined;

interface Finger {
  x: number;
  y: number;
  start: Point;
  taken: Taken[];
}

/** Seconds until the player can have noticed that something else lies under his finger. */
const REACTION_TIME = 0.3;

/** Sends each finger's touches to the nodes under it, topmost first. */
class TouchDispatcher {
  /** The tree that is touched; the director sets it. */
  root: Node | null = null;
  private readonly fingers = new Map<number, Finger>();
  /** Fingers that came down while taps were ignored. */
  private readonly early = new Map<number, Point>();
  private pausedUntil = 0;
  /** What waits until no finger presses a control inside a node. */
  private readonly waiting = new Map<Node, () => void>();

  /**
   * Ignores taps for a moment, because something has just opened or closed: they were meant for what was there before.
   * A finger that stays down may fire or move a list after that moment, but presses nothing.
   */
  pause() {
    this.pausedUntil = clock.now + REACTION_TIME;
  }
  get isPaused() {
    return clock.now < this.pausedUntil;
  }

  /**
   * Calls `run` as soon as no finger presses a control inside this node: a control that is replaced under a finger loses
   * the tap. Of several calls for a node that have to wait, only the last one runs.
   */
  whenReleased(node: Node, run: () => void) {
    this.waiting.set(node, run);
    this.release();
  }
  private release() {
    for (const [node, run] of this.waiting) {
      if (this.isPressed(node)) continue;
      this.waiting.delete(node);
      run();
    }
  }
  private isPressed(node: Node) {
    return [...this.fingers.values()].some(({ taken }) =>
      taken.some((one) => isControl(one) && isInside(one.node, node)),
    );
  }

  start(id: number, x: number, y: number, isLate = false) {
    this.cancel(id);
    if (this.isPaused) {
      const place = { x, y };
      this.early.set(id, place);
      clock.after(this.pausedUntil - clock.now, () => {
        if (this.early.get(id) === place) this.start(id, place.x, place.y, true);
      });
      return;
    }
    const finger: Finger = { x, y, start: { x, y }, taken: [] };
    this.fingers.set(id, finger);
    if (isLate) finger.taken = this.under(finger.start).filter(({ listener }) => listener.late);
    else if (this.root) {
      this.take(this.root, { x, y }, finger.taken, false);
      // No control lies right under the finger, so one near it will do.
      if (!finger.taken.some(isControl)) {
        finger.taken = [];
        this.take(this.root, { x, y }, finger.taken, true);
      }
    }
    this.send(id, finger, 'start', x, y);
  }

  move(id: number, x: number, y: number) {
    const early = this.early.get(id);
    if (early) Object.assign(early, { x, y });
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.send(id, finger, 'move', x, y);
    this.release();
  }

  end(id: number, x: number, y: number) {
    this.early.delete(id);
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    const { taken } = finger;
    finger.taken = taken.filter((one) => isUnder(one, { x, y }));
    this.send(id, finger, 'end', x, y);
    finger.taken = taken.filter((one) => !isUnder(one, { x, y }));
    this.send(id, finger, 'cancel', x, y);
    this.release();
  }

  cancel(id: number) {
    this.early.delete(id);
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    this.send(id, finger, 'cancel', finger.x, finger.y);
    this.release();
  }

  cancelAll() {
    this.early.clear();
    for (const id of [...this.fingers.keys()]) this.cancel(id);
  }

  /** Whether a finger on a node's middle would press it. */
  reaches(node: Node) {
    const { x, y, width, height } = node.worldBox();
    return this.under({ x: x + width / 2, y: y + height / 2 })[0]?.node === node;
  }

  /** Sends the wheel to the topmost node that handles it, unless something covers that node. */
  wheel(x: number, y: number, dx: number, dy: number) {
    const turned = this.under({ x, y }).find(({ listener }) => listener.wheel);
    if (turned) attempt(`wheel over "${turned.node.name}"`, () => turned.listener.wheel?.(dx, dy));
  }

  /** The listeners that a finger at this point would reach. */
  private under(point: Point) {
    const taken: Taken[] = [];
    if (this.root) this.take(this.root, point, taken, false);
    return taken;
  }

  /** Collects the listeners that get the touch, from the top down. True once one keeps it from the nodes beneath. */
  private take(node: Node, point: Point, taken: Taken[], reaches: boolean): boolean {
    if (!node.isLive || !node.isValid || (node.clips && !node.contains(point))) return false;
    let isKept = false;
    for (let i = node.children.length - 1; i >= 0 && !isKept; i--)
      isKept = this.take(node.children[i]!, point, taken, reaches);
    const isKeptInside = isKept;
    for (const listener of node.touchListeners) {
      if ((isKeptInside && !listener.watches) || !isUnder({ node, listener }, point, reaches)) continue;
      taken.push({ node, listener });
      if (!listener.passes) isKept = true;
    }
    return isKept;
  }

  private send(id: number, finger: Finger, kind: 'start' | 'move' | 'end' | 'cancel', x: number, y: number) {
    let thief: Taken | null = null;
    let current: Taken | null = null;
    const touch: Touch = {
      id,
      x,
      y,
      dx: x - finger.x,
      dy: y - finger.y,
      start: finger.start,
      steal: () => {
        thief = current;
      },
    };
    finger.x = x;
    finger.y = y;
    for (const one of finger.taken) {
      if (!one.node.isLive || !one.node.isValid) continue;
      current = one;
      attempt(`touch of "${one.node.name}"`, () => one.listener[kind]?.(touch));
      if (thief) break;
    }
    if (!thief) return;
    const others = finger.taken.filter((one) => one !== thief && one.node.isLive);
    finger.taken = [thief];
    for (const one of others) attempt(`touch of "${one.node.name}"`, () => one.listener.cancel?.(touch));
  }
}
export const touches = new TouchDispatcher();

/** Whether a node lies below another one that is still there. */
function isInside({ parent }: Node, outer: Node): boolean {
  return parent !== null && (parent === outer || isInside(parent, outer));
}

/**
 * Tall phones show more than the screen's own height. A finger out there counts as on the edge, so that a node which
 * fills the screen gets it.
 */
function isUnder({ node, listener }: Taken, { x, y }: Point, reaches = true) {
  const point = { x: clamp(x, 0, view.width), y: clamp(y, 0, view.height) };
  return listener.hit ? listener.hit(point) : node.contains(point, reaches ? listener.reach : 0);
}
