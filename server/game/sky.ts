import { CMD_FISH } from '~/common/define/CMD_FISH';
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

/** Something that can be shot. */
export interface Target {
  id: number;
  type: number;
  /** Where it is so many seconds after its start, in the 1080 x 1920 frame; nothing once it has left. */
  place(seconds: number): { x: number; y: number } | undefined;
  start: number;
}

/** A target on the screen, and where. */
export interface Sighting {
  target: Target;
  x: number;
  y: number;
}

const FREEZE_SECONDS = 10;
/** Clients hear of a freeze later, and thaw later. */
const THAW_SECONDS = 1;
/** Friends who come back within such a time find the same sky. */
const TOGETHER = 0.5;
const FORMATION_EVERY = 180;
/** The client plays its announcement first. */
const ANNOUNCEMENT = 3;
/** With so many in the sky no more come; while a formation comes in, even fewer can be seen. */
const CROWD = 70;
const FEW = 12;
/** A new wave looks so many seconds ahead for its room. */
const AHEAD = Array.from({ length: 24 }, (_, step) => step / 2);

/** What flies over one table. The clients move it; here it is known what still lives and about where it is. */
export class Sky extends Timers {
  private readonly targets = new Map<number, Target>();
  private nextID = 1;
  /** Somebody is at the table. */
  private isWatched = false;
  /** Somebody has come in, and his first waves are still to come; friends who follow him shall miss none. */
  private isAwaited = false;
  /** No waves before this. */
  private quietUntil = 0;
  /** By then the last of a formation has come in. */
  private entryUntil = 0;
  private frozenFrom = 0;
  private frozenUntil = 0;
  /** All earlier freezes together. */
  private stood = 0;

  constructor(private readonly watchers: () => Iterable<Player>) {
    super();
  }

  /** For whoever comes in: his sky is empty, and he does not wait for it to fill. */
  open() {
    if (!this.isAwaited) this.after(TOGETHER, () => this.welcome());
    this.isAwaited = true;
    if (this.isWatched) return;
    this.isWatched = true;
    this.waitForWave();
    this.waitForFormation();
  }

  /** Frozen clients would drop what comes for the newcomer: he waits for them. */
  private welcome() {
    const frost = this.thawed - clock.now;
    if (frost > 0) {
      this.after(frost, () => this.welcome());
      return;
    }
    this.isAwaited = false;
    for (let wave = 0; wave < 3; wave++) this.sendWave();
  }

  close() {
    this.end();
    this.thaw();
    this.isWatched = this.isAwaited = false;
    this.targets.clear();
    this.quietUntil = this.entryUntil = 0;
  }

  get(id: number) {
    return this.targets.get(id);
  }

  /** Takes a target out of the sky: nobody else can catch it. */
  take(id: number) {
    this.targets.delete(id);
  }

  /** Whether targets may come in. */
  private get isOpen() {
    if (this.isAwaited || clock.now < Math.max(this.quietUntil, this.thawed)) return false;
    // Others only fill the gaps that a formation leaves.
    return clock.now >= this.entryUntil || this.inSight().length < FEW;
  }

  /** What can be seen now or soon, with its place. */
  inSight(ahead = 0) {
    const time = this.time + ahead;
    const seen: Sighting[] = [];
    for (const target of this.targets.values()) {
      const place = target.place(time - target.start);
      if (place && place.x > 0 && place.x < 1080 && place.y > 0 && place.y < 1920)
        seen.push({ target, x: place.x, y: place.y });
    }
    return seen;
  }

  /** Stops everything for a while; the clients drop what would come meanwhile. */
  freeze() {
    if (clock.now >= this.frozenUntil) {
      this.stood += this.frozenUntil - this.frozenFrom;
      this.frozenFrom = clock.now;
    }
    this.frozenUntil = clock.now + FREEZE_SECONDS;
  }

  thaw() {
    this.frozenUntil = Math.min(this.frozenUntil, clock.now);
  }

  /** From then on every client takes new targets. */
  private get thawed() {
    return this.frozenUntil && this.frozenUntil + THAW_SECONDS;
  }

  /** The time by which targets move: it stands while they do. */
  private get time() {
    return Math.max(this.frozenFrom, clock.now - (this.frozenUntil - this.frozenFrom)) - this.stood;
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
    const soon = AHEAD.map((seconds) => ({ seconds, seen: this.inSight(seconds) }));
    for (const flight of drawWave(soon)) {
      if (flight.wait) this.after(flight.wait, () => this.isOpen && this.sendFlight(flight));
      else this.sendFlight(flight);
    }
  }

  /** Sends everything away and lets a formation in. */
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

  /** Something new every one to two seconds. */
  private waitForWave() {
    this.after(1 + random(), () => {
      for (const [id, target] of this.targets) if (!target.place(this.time - target.start)) this.targets.delete(id);
      if (this.isOpen && this.targets.size < CROWD) this.sendWave();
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
