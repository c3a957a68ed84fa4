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
  /** Since this finger's last event. */
  readonly dx: number;
  readonly dy: number;
  readonly start: Point;
  /** Takes the finger from everyone else: they see a cancel. */
  steal(): void;
}

export interface TouchListener {
  start?(touch: Touch): void;
  move?(touch: Touch): void;
  /** Lifted on the node. */
  end?(touch: Touch): void;
  /** Lifted elsewhere, or taken away. */
  cancel?(touch: Touch): void;
  /** The wheel was turned over the node, towards the right and down. */
  wheel?(dx: number, dy: number): void;
  /** Lets what lies beneath, and the node's parents, have the touch as well. */
  passes?: boolean;
  /** Also sees the touches that nodes inside this one keep to themselves: a scroll view and its rows. */
  watches?: boolean;
  /** A shape other than the node's content rectangle. */
  hit?(world: Point): boolean;
  /** Small controls: so wide and high at least is the area in which a finger finds them, unless it meets another one. */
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

/** Seconds in which nobody sees yet what has come under his finger. */
const SURPRISE = 0.3;

/** Hands the fingers to the nodes under them, topmost first. */
class TouchDispatcher {
  /** The tree that is touched; the director sets it. */
  root: Node | null = null;
  private readonly fingers = new Map<number, Finger>();
  /** Fingers that came down too early. */
  private readonly early = new Map<number, Point>();
  private restsUntil = 0;

  /**
   * Something else lies under the fingers now: a second tap was meant for what was there before, and is lost. A finger
   * that stays down begins a moment later.
   */
  rest() {
    this.restsUntil = clock.now + SURPRISE;
  }
  get isResting() {
    return clock.now < this.restsUntil;
  }

  start(id: number, x: number, y: number) {
    this.cancel(id);
    if (this.isResting) {
      const place = { x, y };
      this.early.set(id, place);
      clock.after(this.restsUntil - clock.now, () => {
        if (this.early.get(id) === place) this.start(id, place.x, place.y);
      });
      return;
    }
    const finger: Finger = { x, y, start: { x, y }, taken: [] };
    this.fingers.set(id, finger);
    if (this.root) {
      this.take(this.root, { x, y }, finger.taken, false);
      // Nothing to press right under the finger: what is near will do.
      if (!finger.taken.some(isControl)) {
        finger.taken = [];
        this.take(this.root, { x, y }, finger.taken, true);
      }
    }
    this.tell(id, finger, 'start', x, y);
  }

  move(id: number, x: number, y: number) {
    const early = this.early.get(id);
    if (early) Object.assign(early, { x, y });
    const finger = this.fingers.get(id);
    if (finger) this.tell(id, finger, 'move', x, y);
  }

  end(id: number, x: number, y: number) {
    this.early.delete(id);
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    const { taken } = finger;
    finger.taken = taken.filter((one) => isUnder(one, { x, y }));
    this.tell(id, finger, 'end', x, y);
    finger.taken = taken.filter((one) => !isUnder(one, { x, y }));
    this.tell(id, finger, 'cancel', x, y);
  }

  cancel(id: number) {
    this.early.delete(id);
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    this.tell(id, finger, 'cancel', finger.x, finger.y);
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

  /** Turns the topmost that heeds the wheel, unless something else covers it. */
  wheel(x: number, y: number, dx: number, dy: number) {
    const turned = this.under({ x, y }).find(({ listener }) => listener.wheel);
    if (turned) attempt(`wheel over "${turned.node.name}"`, () => turned.listener.wheel?.(dx, dy));
  }

  /** Who would get a finger there. */
  private under(point: Point) {
    const taken: Taken[] = [];
    if (this.root) this.take(this.root, point, taken, false);
    return taken;
  }

  /** Collects who gets the touch, from the top down; true once somebody keeps it from those beneath. */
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

  private tell(id: number, finger: Finger, kind: 'start' | 'move' | 'end' | 'cancel', x: number, y: number) {
    let thief: Taken | null = null;
    let teller: Taken | null = null;
    const touch: Touch = {
      id,
      x,
      y,
      dx: x - finger.x,
      dy: y - finger.y,
      start: finger.start,
      steal: () => {
        thief = teller;
      },
    };
    finger.x = x;
    finger.y = y;
    for (const one of finger.taken) {
      if (!one.node.isLive || !one.node.isValid) continue;
      teller = one;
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

/** What fills the screen also has the fingers beyond it, where a tall phone shows more: they count as on the edge. */
function isUnder({ node, listener }: Taken, { x, y }: Point, reaches = true) {
  const point = { x: clamp(x, 0, view.width), y: clamp(y, 0, view.height) };
  return listener.hit ? listener.hit(point) : node.contains(point, reaches ? listener.reach : 0);
}
