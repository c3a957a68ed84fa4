import { call, sequence, wait } from '../actions';
import { Component } from '../component';
import { log } from '../log';
import { Node } from '../node';

/** The moving pieces of an animation by name. */
export type Parts = Record<string, Node>;

export interface Clip {
  /** Seconds until it is complete, or one round of a loop. */
  length: number;
  /** Starts the pieces' moves. They begin from their rest pose, and end with the clip's successor. */
  play?(parts: Parts): void;
  /** Named moments within the clip. */
  events?: [at: number, name: string][];
}

/** An animation: still pictures that code moves. */
export interface AnimationSpec {
  /** Puts the pieces under the rig, back to front. */
  build(rig: Node): Parts;
  clips: Record<string, Clip>;
  /** Given to the node; without it the size of the first piece. */
  size?: [width: number, height: number];
}

const specs = new Map<string, AnimationSpec>();
/** Makes animations known under their paths. */
export function defineAnimations(table: Record<string, AnimationSpec>) {
  for (const [path, spec] of Object.entries(table)) specs.set(path, spec);
}
/** Said once each, not for every target that comes. */
const missing = new Set<string>();

const RIG = 'rig';
/** How long a clip takes that nobody drew: the game waits for its end all the same. */
const DEFAULT_LENGTH = 0.5;

interface Pose {
  part: Node;
  rest: Pick<Node, 'x' | 'y' | 'scaleX' | 'scaleY' | 'angle' | 'opacity' | 'active' | 'color'>;
}
interface Entry {
  name: string;
  loop: boolean;
}

/** Plays the clips of an animation on its node. A missing animation or clip still reports its end. */
export class Skeleton extends Component {
  /** At the end of each round, with the clip's name. */
  onComplete?: (name: string) => void;
  onEvent?: (event: string, clip: string) => void;
  #rig: Node | null = null;
  #spec: AnimationSpec | undefined;
  #parts: Parts = {};
  #poses: Pose[] = [];
  readonly #queues = new Map<number, Entry[]>();
  private _path = '';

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
    // A copied node brings the pieces of its original along.
    const old = this.#rig ?? this.node.getChild(RIG);
    old?.removeFromParent();
    old?.destroy();
    this.#queues.clear();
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

  /** The pieces, for who changes one: a number, a picture. */
  part(name: string): Node | undefined {
    return this.#parts[name];
  }

  /** Plays a clip now, in place of what the track plays. */
  setAnimation(track: number, name: string, loop = false) {
    this.#queues.set(track, [{ name, loop }]);
    this.playNext(track);
  }

  /** Plays a clip after those that wait on the track; after a loop it comes at the end of the round. */
  addAnimation(track: number, name: string, loop = false) {
    const queue = this.#queues.get(track) ?? [];
    queue.push({ name, loop });
    this.#queues.set(track, queue);
    if (queue.length === 1) this.playNext(track);
  }

  clearTrack(track: number) {
    this.#queues.delete(track);
    this.#rig?.stopActionByTag(track);
    if (!this.#queues.size) this.rest();
  }

  /** What the track plays now. */
  current(track = 0): string | undefined {
    return this.#queues.get(track)?.[0]?.name;
  }

  private rest() {
    for (const { part, rest } of this.#poses) {
      part.stopAllActions();
      Object.assign(part, rest);
    }
  }

  private playNext(track: number) {
    const entry = this.#queues.get(track)?.[0];
    const rig = this.#rig;
    if (!rig) return;
    rig.stopActionByTag(track);
    if (!entry) return;
    const clip = this.#spec?.clips[entry.name];
    if (this.#spec && !clip) log.warn(`no clip "${entry.name}" in "${this._path}"`);
    if (track === 0) this.rest();
    clip?.play?.(this.#parts);
    let at = 0;
    const steps = (clip?.events ?? []).flatMap(([time, event]) => {
      const pause = wait(time - at);
      at = time;
      return [pause, call(() => this.onEvent?.(event, entry.name))];
    });
    const length = clip?.length ?? DEFAULT_LENGTH;
    rig.runAction(
      sequence(
        ...steps,
        wait(length - at),
        call(() => this.complete(track, entry)),
      ),
      track,
    );
  }

  private complete(track: number, entry: Entry) {
    const queue = this.#queues.get(track);
    if (queue?.[0] !== entry) return;
    if (!entry.loop || queue.length > 1) queue.shift();
    this.onComplete?.(entry.name);
    if (this.#queues.get(track) === queue && (queue[0] !== undefined || entry.loop)) this.playNext(track);
  }
}
