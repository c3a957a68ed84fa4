import { CMD_FISH } from '~/common/define/CMD_FISH';
import { FRAME } from '~/common/define/frame';
import { kindOf } from '~/common/define/targets';
import { pick, random } from '~/common/tool/random';
import { FORMATION_SECONDS } from '~/game/world/formationPlaces';
import { push } from '../core/answers';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { FORMATIONS } from './formations';
import { multipleOf, placeOn, speedOf } from './targets';
import { Timers } from './timers';
import { drawWave, type Flight, waitOf } from './waves';

/** A target in the sky. */
export interface Target {
  id: number;
  type: number;
  /** Its position this many seconds after its start, in the `FRAME`; `undefined` once it has left. */
  place(seconds: number): { x: number; y: number } | undefined;
  start: number;
}

/** A target on the screen, with its position. */
export interface Sighting {
  target: Target;
  x: number;
  y: number;
}

const FREEZE_SECONDS = 10;
/** Extra seconds before new targets are sent: clients receive the freeze later, and so thaw later. */
const THAW_SECONDS = 1;
/** Players who join within this many seconds get the same first waves. */
const JOIN_SECONDS = 0.5;
const FORMATION_EVERY = 180;
/** Seconds for which the client announces a formation. */
const ANNOUNCEMENT = 3;
/** No waves are sent while this many targets are in the sky, or, during a formation, while this many are visible. */
const MAX_TARGETS = 70;
const MAX_VISIBLE_IN_FORMATION = 12;
/** How many seconds ahead a new wave checks whether it has room. */
const LOOKAHEAD = Array.from({ length: 24 }, (_, step) => step / 2);

/** The targets above one table. The clients move them; the server knows which ones live and about where they are. */
export class Sky extends Timers {
  private readonly targets = new Map<number, Target>();
  private nextID = 1;
  /** Whether anybody is at the table. */
  private isWatched = false;
  /**
   * Somebody has joined, and his first waves are not sent yet. Others wait, so that friends right after him miss none.
   */
  private isJoining = false;
  /** No waves before this time. */
  private quietUntil = 0;
  /** When the last target of a formation will be on the screen. */
  private entryUntil = 0;
  private frozenFrom = 0;
  private frozenUntil = 0;
  /** Seconds of all earlier freezes together. */
  private frozenBefore = 0;

  constructor(private readonly watchers: () => Iterable<Player>) {
    super();
  }

  /** Called when a player joins. His sky is empty, so several waves are sent at once. */
  open() {
    if (!this.isJoining) this.after(JOIN_SECONDS, () => this.sendFirstWaves());
    this.isJoining = true;
    if (this.isWatched) return;
    this.isWatched = true;
    this.waitForWave();
    this.waitForFormation();
  }

  /** Sends the first waves. Frozen clients would ignore them, so this waits until the freeze is over. */
  private sendFirstWaves() {
    const frost = this.thawedAt - clock.now;
    if (frost > 0) {
      this.after(frost, () => this.sendFirstWaves());
      return;
    }
    this.isJoining = false;
    // He doesn't see the formation that fills the others' sky.
    this.entryUntil = 0;
    for (let wave = 0; wave < 3; wave++) this.sendWave();
  }

  close() {
    this.end();
    this.thaw();
    this.isWatched = this.isJoining = false;
    this.targets.clear();
    this.quietUntil = this.entryUntil = 0;
  }

  get(id: number) {
    return this.targets.get(id);
  }

  /** Removes a target, so that nobody else can catch it. */
  take(id: number) {
    this.targets.delete(id);
  }

  private get canSendWave() {
    if (this.isJoining || clock.now < Math.max(this.quietUntil, this.thawedAt)) return false;
    // During a formation, waves only fill the gaps.
    return clock.now >= this.entryUntil || this.inSight().length < MAX_VISIBLE_IN_FORMATION;
  }

  /** The targets on the screen, now or in `ahead` seconds, with their positions. */
  inSight(ahead = 0) {
    const time = this.time + ahead;
    const seen: Sighting[] = [];
    for (const target of this.targets.values()) {
      const place = target.place(time - target.start);
      if (place && place.x > 0 && place.x < FRAME.width && place.y > 0 && place.y < FRAME.height)
        seen.push({ target, x: place.x, y: place.y });
    }
    return seen;
  }

  /** Stops all targets for a while. Frozen clients ignore new ones. */
  freeze() {
    if (clock.now >= this.frozenUntil) {
      this.frozenBefore += this.frozenUntil - this.frozenFrom;
      this.frozenFrom = clock.now;
    }
    this.frozenUntil = clock.now + FREEZE_SECONDS;
  }

  thaw() {
    this.frozenUntil = Math.min(this.frozenUntil, clock.now);
  }

  /** When all clients accept new targets again. */
  private get thawedAt() {
    return this.frozenUntil && this.frozenUntil + THAW_SECONDS;
  }

  /** The clock of the targets, which stops during a freeze. */
  private get time() {
    return Math.max(this.frozenFrom, clock.now - (this.frozenUntil - this.frozenFrom)) - this.frozenBefore;
  }

  sendFlight({ type, count, route }: Flight) {
    const [speed, multiple] = [speedOf(type), multipleOf(type)];
    const list = Array.from({ length: count }, (_, member) => {
      const fishID = this.add(type, waitOf(member), (seconds) => placeOn(route, type, seconds));
      return { fishKind: kindOf(type), fishID, pathID: route.id, speed, multiple };
    });
    push(this.watchers(), CMD_FISH.FISH_SPAWN, { list });
  }

  private sendWave() {
    const soon = LOOKAHEAD.map((seconds) => ({ seconds, seen: this.inSight(seconds) }));
    for (const flight of drawWave(soon)) {
      if (flight.wait) this.after(flight.wait, () => this.canSendWave && this.sendFlight(flight));
      else this.sendFlight(flight);
    }
  }

  /** Removes all targets and sends a formation. */
  private sendFormation() {
    const { sceneKind, types, entrySeconds, place } = pick(FORMATIONS);
    this.targets.clear();
    this.quietUntil = clock.now + ANNOUNCEMENT;
    this.entryUntil = this.quietUntil + entrySeconds;
    const fishList = types.map((type, slot) => {
      const fishID = this.add(type, ANNOUNCEMENT, (seconds) => place(slot, seconds));
      return { fishID, fishKind: kindOf(type), multiple: multipleOf(type) };
    });
    push(this.watchers(), CMD_FISH.SWITCH_SCENE, { sceneKind, fishList });
    this.after(FORMATION_SECONDS, () => push(this.watchers(), CMD_FISH.SCENE_END));
  }

  /** Sends a wave every one to two seconds. */
  private waitForWave() {
    this.after(1 + random(), () => {
      for (const [id, target] of this.targets) if (!target.place(this.time - target.start)) this.targets.delete(id);
      if (this.canSendWave && this.targets.size < MAX_TARGETS) this.sendWave();
      this.waitForWave();
    });
  }

  private waitForFormation() {
    this.after(FORMATION_EVERY, () => {
      this.sendFormation();
      this.waitForFormation();
    });
  }

  private add(type: number, wait: number, place: Target['place']) {
    const id = this.nextID++;
    this.targets.set(id, { id, type, place, start: this.time + wait });
    return id;
  }
}
