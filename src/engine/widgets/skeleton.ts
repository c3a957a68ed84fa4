import { Action } from '../actions';
import { ROUNDING } from '../clock';
import { Component } from '../component';
import { log } from '../log';
import { Node } from '../node';

/** The moving pieces of an animation by name. */
export type Parts = Record<string, Node>;

export interface Clip {
  /** Seconds until it is complete, or one round of a loop. */
  length: number;
  /**
   * Takes the pieces in their rest pose, once for each skeleton, and returns a function that poses them for a given
   * second.
   */
  hold(parts: Parts): (time: number) => void;
  /** Events at given seconds of the clip. */
  events?: [at: number, name: string][];
}

/** An animation: still pictures that code moves. */
export interface AnimationSpec {
  /** Adds the pieces to the rig, back to front. */
  build(rig: Node): Parts;
  clips: Record<string, Clip>;
  /** The node's size; without it that of the first piece. */
  size?: [width: number, height: number];
}

const specs = new Map<string, AnimationSpec>();
/** Registers animations under their paths. */
export function defineAnimations(table: Record<string, AnimationSpec>) {
  for (const [path, spec] of Object.entries(table)) specs.set(path, spec);
}
/** Missing animations that were logged: each one once, not for every target that needs it. */
const missing = new Set<string>();

/** The name of the node that holds an animation's pieces. */
export const RIG = 'rig';
/** Stands in for a missing clip, since the game waits for the end of each. */
const UNDRAWN: Clip = { length: 0.5, hold: () => () => {} };

interface Pose {
  part: Node;
  rest: Pick<Node, 'x' | 'y' | 'scaleX' | 'scaleY' | 'angle' | 'opacity' | 'active' | 'color'>;
}

/** A clip, ready to be played on the pieces of one skeleton. */
interface Held extends Omit<Clip, 'hold'> {
  pose(time: number): void;
}
interface Entry {
  name: string;
  loop: boolean;
}

/** Plays the clips of one track, one after the other. */
class Track extends Action {
  private clip!: Held;
  private time = 0;
  /** How many events of this round were sent. */
  private sent = 0;

  constructor(
    private readonly skeleton: Skeleton,
    readonly queue: Entry[],
  ) {
    super();
  }

  begin() {
    this.next(0);
  }

  step(dt: number) {
    const { skeleton, queue } = this;
    const entry = queue[0]!;
    const { length, events = [] } = this.clip;
    this.time += dt;
    this.clip.pose(Math.min(length, this.time));
    while (this.sent < events.length && events[this.sent]![0] <= this.time + ROUNDING) {
      const [, event] = events[this.sent++]!;
      skeleton.onEvent?.(event, entry.name);
      if (this.halted) return -1;
    }
    if (this.time < length - ROUNDING) return -1;
    if (!entry.loop || queue.length > 1) queue.shift();
    skeleton.onComplete?.(entry.name);
    if (this.halted) return -1;
    if (!queue.length) return 0;
    // Time left over counts for the next round, so that a loop doesn't drift.
    this.next(queue[0] === entry ? Math.max(0, this.time - length) % length : 0);
    return -1;
  }

  private next(time: number) {
    this.time = time;
    this.sent = 0;
    this.clip = this.skeleton.hold(this.queue[0]!.name);
    this.clip.pose(time);
  }
}

/** Plays the clips of an animation on its node. A missing animation or clip still reports its end. */
export class Skeleton extends Component {
  /** Called at the end of each round, with the clip's name. */
  onComplete?: (name: string) => void;
  onEvent?: (event: string, clip: string) => void;
  #rig: Node | null = null;
  #spec: AnimationSpec | undefined;
  #parts: Parts = {};
  #poses: Pose[] = [];
  readonly #clips = new Map<string, Held>();
  readonly #tracks = new Map<number, Track>();
  private _path: string;

  constructor(path = '') {
    super();
    this._path = path;
  }

  get path() {
    return this._path;
  }
  set path(path: string) {
    this._path = path;
    if (this.node) this.attached();
  }

  override attached() {
    this.#rig?.stopAllActions();
    this.#rig?.removeFromParent();
    this.#rig?.destroy();
    this.#tracks.clear();
    this.#clips.clear();
    this.#parts = {};
    this.#spec = specs.get(this._path);
    if (this._path && !this.#spec && !missing.has(this._path)) {
      missing.add(this._path);
      log.warn(`no animation "${this._path}"`);
    }
    this.#rig = this.node.addChild(new Node(RIG), -1);
    if (this.#spec) this.#parts = this.#spec.build(this.#rig);
    this.#poses = Object.values(this.#parts).map((part) => {
      const { x, y, scaleX, scaleY, angle, opacity, active, color } = part;
      return { part, rest: { x, y, scaleX, scaleY, angle, opacity, active, color } };
    });
    const first = this.#poses[0]?.part;
    const [width, height] = this.#spec?.size ?? [first?.width ?? 0, first?.height ?? 0];
    if (width) this.node.setSize(width, height);
  }

  /** One piece, for code that changes it: a number, a picture. */
  part(name: string): Node | undefined {
    return this.#parts[name];
  }

  /** Plays a clip now, in place of the track's current one. */
  setAnimation(track: number, name: string, loop = false) {
    const playing = new Track(this, [{ name, loop }]);
    this.#tracks.set(track, playing);
    this.#rig?.stopActionByTag(track);
    this.#rig?.runAction(playing, track);
  }

  /** Plays a clip after those that wait on the track; a loop ends with its current round. */
  addAnimation(track: number, name: string, loop = false) {
    const queue = this.#tracks.get(track)?.queue;
    if (queue?.length) queue.push({ name, loop });
    else this.setAnimation(track, name, loop);
  }

  /** The name of the clip that the track plays now. */
  current(track = 0): string | undefined {
    return this.#tracks.get(track)?.queue[0]?.name;
  }

  /** Prepares a clip when it first plays, and keeps it. */
  hold(name: string): Held {
    const held = this.#clips.get(name);
    if (held) return held;
    const drawn = this.#spec?.clips[name];
    if (this.#spec && !drawn) log.warn(`no clip "${name}" in "${this._path}"`);
    const { length, events, hold } = drawn ?? UNDRAWN;
    this.rest();
    const clip = { length, events, pose: hold(this.#parts) };
    this.#clips.set(name, clip);
    return clip;
  }

  private rest() {
    for (const { part, rest } of this.#poses) Object.assign(part, rest);
  }
}
