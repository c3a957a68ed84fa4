import { ROUNDING } from './clock';
import type { Node } from './node';

/** Something that a node does over time. An action runs on one node at a time, and may run again after its end. */
export abstract class Action {
  /** True once the action was stopped. One of its own steps may do that: the steps after it don't run. */
  halted = false;
  /** Runs each time the action starts. */
  abstract begin(node: Node): void;
  /** Continues by `dt` seconds. Returns the seconds left over if the action has ended, and -1 if it hasn't. */
  abstract step(dt: number): number;
  halt() {
    this.halted = true;
  }
}

export type Ease = (progress: number) => number;
export const sineIn: Ease = (p) => 1 - Math.cos((p * Math.PI) / 2);
export const sineOut: Ease = (p) => Math.sin((p * Math.PI) / 2);
export const sineInOut: Ease = (p) => (1 - Math.cos(p * Math.PI)) / 2;
export const sineOutIn: Ease = (p) => (p < 0.5 ? sineOut(2 * p) / 2 : (1 + sineIn(2 * p - 1)) / 2);
export const cubicOut: Ease = (p) => 1 - (1 - p) ** 3;
export const expoIn: Ease = (p) => (p === 0 || p === 1 ? p : 2 ** (10 * (p - 1)));
export const backOut: Ease = (p) => 1 + 2.70158 * (p - 1) ** 3 + 1.70158 * (p - 1) ** 2;
/** Slow at both ends; with a rate of 1 the pace is steady. */
export const easeInOut =
  (rate: number): Ease =>
  (p) =>
    p < 0.5 ? (2 * p) ** rate / 2 : 1 - (2 - 2 * p) ** rate / 2;

/** An action of a fixed length that follows its own progress from 0 to 1. */
abstract class Interval extends Action {
  protected node!: Node;
  private elapsed = 0;

  constructor(
    readonly duration: number,
    private readonly ease?: Ease,
  ) {
    super();
  }

  begin(node: Node) {
    this.node = node;
    this.elapsed = 0;
    this.prepare();
  }

  step(dt: number) {
    this.elapsed += dt;
    const left = this.elapsed - this.duration;
    const progress = left >= -ROUNDING ? 1 : this.elapsed / this.duration;
    this.apply(this.ease ? this.ease(progress) : progress);
    return progress === 1 ? Math.max(0, left) : -1;
  }

  protected prepare() {}
  protected abstract apply(progress: number): void;
}

/** The numbers of a node that an action can change. */
type Motion = Partial<
  Record<'x' | 'y' | 'scale' | 'scaleX' | 'scaleY' | 'angle' | 'opacity' | 'width' | 'height', number>
>;
type Member = keyof Motion;

class To extends Interval {
  private readonly members: Member[];
  private from: number[] = [];

  constructor(
    duration: number,
    private readonly goal: Motion,
    ease?: Ease,
  ) {
    super(duration, ease);
    this.members = Object.keys(goal) as Member[];
  }
  protected override prepare() {
    this.from = this.members.map((member) => this.node[member]);
  }
  protected apply(progress: number) {
    for (let i = 0; i < this.members.length; i++) {
      const member = this.members[i]!;
      const from = this.from[i]!;
      this.node[member] = progress === 1 ? this.goal[member]! : from + (this.goal[member]! - from) * progress;
    }
  }
}

/** Adds a part of the offset in each frame, so that several moves at once add up. */
class By extends Interval {
  private readonly members: Member[];
  private done = 0;

  constructor(
    duration: number,
    private readonly offset: Motion,
    ease?: Ease,
  ) {
    super(duration, ease);
    this.members = Object.keys(offset) as Member[];
  }
  protected override prepare() {
    this.done = 0;
  }
  protected apply(progress: number) {
    for (const member of this.members) this.node[member] += this.offset[member]! * (progress - this.done);
    this.done = progress;
  }
}

class Follow extends Interval {
  constructor(
    duration: number,
    private readonly place: (progress: number, node: Node) => void,
    ease?: Ease,
    private readonly onBegin?: (node: Node) => void,
  ) {
    super(duration, ease);
  }
  protected override prepare() {
    this.onBegin?.(this.node);
  }
  protected apply(progress: number) {
    this.place(progress, this.node);
  }
}

class Wait extends Interval {
  protected apply() {}
}

class Call extends Action {
  private node!: Node;
  constructor(private readonly run: (node: Node) => void) {
    super();
  }
  begin(node: Node) {
    this.node = node;
  }
  step(dt: number) {
    this.run(this.node);
    return dt;
  }
}

class Sequence extends Action {
  private node!: Node;
  private at = 0;
  constructor(private readonly steps: Action[]) {
    super();
  }
  begin(node: Node) {
    this.node = node;
    this.halted = false;
    this.at = 0;
    this.steps[0]?.begin(node);
  }
  override halt() {
    super.halt();
    this.steps[this.at]?.halt();
  }
  step(dt: number) {
    let left = dt;
    while (this.at < this.steps.length) {
      left = this.steps[this.at]!.step(left);
      if (left < 0 || this.halted) return -1;
      this.at++;
      this.steps[this.at]?.begin(this.node);
    }
    return left;
  }
}

class Together extends Action {
  private readonly ended: boolean[];
  constructor(private readonly parts: Action[]) {
    super();
    this.ended = parts.map(() => false);
  }
  begin(node: Node) {
    this.halted = false;
    this.ended.fill(false);
    for (const part of this.parts) part.begin(node);
  }
  override halt() {
    super.halt();
    for (const part of this.parts) part.halt();
  }
  step(dt: number) {
    let left = dt;
    for (let i = 0; i < this.parts.length; i++) {
      if (this.ended[i]) continue;
      const rest = this.parts[i]!.step(dt);
      if (this.halted) return -1;
      this.ended[i] = rest >= 0;
      left = Math.min(left, rest);
    }
    return left;
  }
}

class Repeat extends Action {
  private node!: Node;
  private left = 0;
  constructor(
    private readonly action: Action,
    private readonly times: number,
  ) {
    super();
  }
  begin(node: Node) {
    this.node = node;
    this.halted = false;
    this.left = this.times;
    this.action.begin(node);
  }
  override halt() {
    super.halt();
    this.action.halt();
  }
  step(dt: number) {
    let left = dt;
    while (this.left > 0) {
      const before = left;
      left = this.action.step(left);
      if (left < 0 || this.halted || !this.node.isValid) return -1;
      this.left--;
      if (this.left > 0) this.action.begin(this.node);
      // An endless action whose rounds take no time would block the frame for ever.
      if (left >= before && this.times === Number.POSITIVE_INFINITY) return -1;
    }
    return left;
  }
}

/** Runs an action faster or slower. The factor may change at any time; 0 pauses the action. */
class Speed extends Action {
  constructor(
    private readonly action: Action,
    public factor: number,
  ) {
    super();
  }
  begin(node: Node) {
    this.action.begin(node);
  }
  override halt() {
    super.halt();
    this.action.halt();
  }
  step(dt: number) {
    if (this.factor <= 0) return -1;
    const left = this.action.step(dt * this.factor);
    return left < 0 ? -1 : left / this.factor;
  }
}

/** Runs each frame for as long as its node lives. */
class Always extends Action {
  constructor(private readonly run: (dt: number) => void) {
    super();
  }
  begin() {}
  step(dt: number) {
    this.run(dt);
    return -1;
  }
}

/** Changes the node's numbers to these values. */
export const to = (seconds: number, goal: Motion, ease?: Ease): Action => new To(seconds, goal, ease);
/** Changes the node's numbers by these amounts. */
export const by = (seconds: number, offset: Motion, ease?: Ease): Action => new By(seconds, offset, ease);
/** Calls `place` in each frame with a progress from 0 to 1, for motions that `to` and `by` can't express. */
export const follow = (
  seconds: number,
  place: (progress: number, node: Node) => void,
  ease?: Ease,
  onBegin?: (node: Node) => void,
): Action => new Follow(seconds, place, ease, onBegin);
export const wait = (seconds: number): Action => new Wait(seconds);
export const call = (run: (node: Node) => void): Action => new Call(run);
export const sequence = (...steps: Action[]): Action => new Sequence(steps);
export const together = (...parts: Action[]): Action => new Together(parts);
export const repeat = (action: Action, times: number): Action => new Repeat(action, times);
export const forever = (action: Action): Action => new Repeat(action, Number.POSITIVE_INFINITY);
export const speed = (action: Action, factor: number): Speed => new Speed(action, factor);
export const always = (run: (dt: number) => void): Action => new Always(run);
export const remove = (): Action => call((node) => node.destroy());

/** Moves by an offset in `jumps` hops, each `height` high. */
export function jumpBy(seconds: number, x: number, y: number, height: number, jumps: number): Action {
  let done = { x: 0, y: 0 };
  return follow(
    seconds,
    (progress, node) => {
      const arc = (progress * jumps) % 1;
      const next = { x: x * progress, y: y * progress + (progress === 1 ? 0 : height * 4 * arc * (1 - arc)) };
      node.x += next.x - done.x;
      node.y += next.y - done.y;
      done = next;
    },
    undefined,
    () => {
      done = { x: 0, y: 0 };
    },
  );
}

export interface Point {
  x: number;
  y: number;
}

/** One coordinate of a cubic curve, at a progress from 0 to 1. */
export const cubic = (start: number, control1: number, control2: number, end: number, p: number) =>
  start * (1 - p) ** 3 + 3 * control1 * p * (1 - p) ** 2 + 3 * control2 * p ** 2 * (1 - p) + end * p ** 3;

/** Moves along a cubic curve to `end`; all points in the parent's coordinates. */
export function bezierTo(seconds: number, control1: Point, control2: Point, end: Point, ease?: Ease): Action {
  let start: Point = { x: 0, y: 0 };
  return follow(
    seconds,
    (p, node) => {
      node.x = cubic(start.x, control1.x, control2.x, end.x, p);
      node.y = cubic(start.y, control1.y, control2.y, end.y, p);
    },
    ease,
    (node) => {
      start = { x: node.x, y: node.y };
    },
  );
}
