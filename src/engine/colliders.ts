import SAT from 'sat';
import type { Point } from './actions';
import { Component } from './component';
import { attempt } from './log';

/** A collider's shape in its node's own space. x and y are the offset from the anchor point. */
export type Shape =
  | { kind: 'box'; width: number; height: number; x?: number; y?: number }
  | { kind: 'circle'; radius: number; x?: number; y?: number }
  | { kind: 'polygon'; points: Point[] };

let lastId = 0;

/** Moves, turns and scales with its node, and reports the colliders of other groups that it touches. */
export class Collider extends Component {
  readonly #id = ++lastId;
  /** May be changed at any time. */
  shape: Shape;
  /** Called once when they begin to touch. */
  onEnter?: (other: Collider) => void;
  /** Called in every frame while they touch, the first one included. */
  onStay?: (other: Collider) => void;
  onExit?: (other: Collider) => void;

  // The upright box around the shape in the world, and the shape's corners there. Updated in each frame.
  left = 0;
  right = 0;
  bottom = 0;
  top = 0;
  private readonly corners: number[] = [];
  /** The exact shape. It is updated only when two boxes overlap, and the object is reused. */
  #body: SAT.Polygon | SAT.Circle | null = null;
  #isExact = false;

  constructor(shape: Shape = { kind: 'box', width: 0, height: 0 }) {
    super();
    this.shape = shape;
  }

  get id() {
    return this.#id;
  }

  override onEnable() {
    colliders.add(this);
  }
  override onDisable() {
    colliders.remove(this);
  }

  /** Computes where the shape is now. */
  place() {
    const { shape, corners } = this;
    this.#isExact = false;
    // Fills the same list again, since this runs for each collider in each frame.
    let at = 0;
    if (shape.kind === 'box') {
      const left = (shape.x ?? 0) - shape.width / 2;
      const bottom = (shape.y ?? 0) - shape.height / 2;
      corners[at++] = left;
      corners[at++] = bottom;
      corners[at++] = left + shape.width;
      corners[at++] = bottom;
      corners[at++] = left + shape.width;
      corners[at++] = bottom + shape.height;
      corners[at++] = left;
      corners[at++] = bottom + shape.height;
    } else if (shape.kind === 'circle') {
      corners[at++] = shape.x ?? 0;
      corners[at++] = shape.y ?? 0;
      corners[at++] = (shape.x ?? 0) + shape.radius;
      corners[at++] = shape.y ?? 0;
    } else
      for (const { x, y } of shape.points) {
        corners[at++] = x;
        corners[at++] = y;
      }
    if (corners.length > at) corners.length = at;
    this.node.liftToWorld(corners);
    if (shape.kind === 'circle') {
      const radius = this.radius();
      this.left = corners[0]! - radius;
      this.right = corners[0]! + radius;
      this.bottom = corners[1]! - radius;
      this.top = corners[1]! + radius;
      return;
    }
    this.left = this.bottom = Number.POSITIVE_INFINITY;
    this.right = this.top = Number.NEGATIVE_INFINITY;
    for (let i = 0; i < corners.length; i += 2) {
      this.left = Math.min(this.left, corners[i]!);
      this.right = Math.max(this.right, corners[i]!);
      this.bottom = Math.min(this.bottom, corners[i + 1]!);
      this.top = Math.max(this.top, corners[i + 1]!);
    }
  }

  meets(other: Collider): boolean {
    if (this.left > other.right || other.left > this.right) return false;
    if (this.bottom > other.top || other.bottom > this.top) return false;
    const mine = this.solid();
    const theirs = other.solid();
    if (mine instanceof SAT.Circle)
      return theirs instanceof SAT.Circle ? SAT.testCircleCircle(mine, theirs) : SAT.testCirclePolygon(mine, theirs);
    return theirs instanceof SAT.Circle ? SAT.testPolygonCircle(mine, theirs) : SAT.testPolygonPolygon(mine, theirs);
  }

  private radius() {
    const [x = 0, y = 0, rimX = 0, rimY = 0] = this.corners;
    return Math.hypot(rimX - x, rimY - y);
  }

  private solid() {
    if (this.#body && this.#isExact) return this.#body;
    this.#isExact = true;
    this.#body = this.shape.kind === 'circle' ? this.circle(this.#body) : this.polygon(this.#body);
    return this.#body;
  }

  private circle(last: SAT.Polygon | SAT.Circle | null) {
    const circle = last instanceof SAT.Circle ? last : new SAT.Circle();
    circle.pos.x = this.corners[0]!;
    circle.pos.y = this.corners[1]!;
    circle.r = this.radius();
    return circle;
  }

  private polygon(last: SAT.Polygon | SAT.Circle | null) {
    const { corners } = this;
    const count = corners.length / 2;
    const polygon = last instanceof SAT.Polygon ? last : new SAT.Polygon();
    const points =
      polygon.points.length === count ? polygon.points : Array.from({ length: count }, () => new SAT.Vector());
    let area = 0;
    for (let i = 0; i < corners.length; i += 2) {
      const next = (i + 2) % corners.length;
      area += corners[i]! * corners[next + 1]! - corners[next]! * corners[i + 1]!;
    }
    for (let i = 0; i < count; i++) {
      // In a mirrored node the corners run the other way round.
      const point = points[area < 0 ? count - 1 - i : i]!;
      point.x = corners[2 * i]!;
      point.y = corners[2 * i + 1]!;
    }
    return polygon.setPoints(points);
  }
}

/** Finds the colliders that touch. Only groups that were named in `meet` are compared. */
class ColliderWorld {
  private readonly groups = new Map<string, Set<Collider>>();
  private readonly rules: [string, string][] = [];
  private touching = new Map<number, [Collider, Collider]>();

  /** From now on, colliders of these two groups report each other. */
  meet(group: string, other: string) {
    const isKnown = this.rules.some(([a, b]) => (a === group && b === other) || (a === other && b === group));
    if (!isKnown) this.rules.push([group, other]);
  }

  add(collider: Collider) {
    const { group } = collider.node;
    if (!this.groups.has(group)) this.groups.set(group, new Set());
    this.groups.get(group)!.add(collider);
  }

  remove(collider: Collider) {
    for (const members of this.groups.values()) members.delete(collider);
  }

  step() {
    if (!this.rules.length) return;
    this.regroup();
    const before = this.touching;
    const touching: typeof before = new Map();
    this.touching = touching;
    for (const [group, other] of this.rules) {
      const theirs = this.groups.get(other);
      if (!theirs?.size) continue;
      for (const mine of this.groups.get(group) ?? []) {
        for (const their of theirs) {
          if (mine === their || !mine.meets(their)) continue;
          const key = mine.id * 2 ** 26 + their.id;
          touching.set(key, before.get(key) ?? [mine, their]);
        }
      }
    }
    for (const [key, [mine, their]] of touching) {
      if (!before.has(key)) reportBoth(mine, their, 'onEnter');
      reportBoth(mine, their, 'onStay');
    }
    for (const [key, [mine, their]] of before) if (!touching.has(key)) reportBoth(mine, their, 'onExit');
  }

  /** Moves colliders whose node has changed its group to the new one, then updates all places. */
  private regroup() {
    for (const [group, members] of this.groups) {
      for (const collider of members) {
        if (collider.node.group !== group) {
          members.delete(collider);
          this.add(collider);
        }
        collider.place();
      }
    }
  }
}
export const colliders = new ColliderWorld();

const isHere = ({ node, enabled }: Collider) => node.isLive && node.isValid && enabled;

/** Reports to both, unless one of them has gone meanwhile. */
function reportBoth(one: Collider, other: Collider, event: 'onEnter' | 'onStay' | 'onExit') {
  report(one, other, event);
  report(other, one, event);
}

function report(to: Collider, of: Collider, event: 'onEnter' | 'onStay' | 'onExit') {
  if (to[event] && isHere(to) && isHere(of)) attempt(`${event} of "${to.node.name}"`, () => to[event]?.(of));
}
