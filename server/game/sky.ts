import { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Sent } from '~/common/net/ProtoBuilder';
import { random } from '~/common/tool/random';
import { clock, type Timer } from '~/engine/clock';
import { push } from '../core/answers';
import type { Player } from '../core/players';
import { FORMATION_SECONDS, FORMATIONS, type Formation } from './formations';
import { multipleOf, ROUTE_STEP, speedOf } from './targets';
import { drawWave, type Flight } from './waves';

/** Something that can be shot. */
export interface Target {
  id: number;
  kind: number;
  /** Where it is so many seconds after its start, in the 1080 x 1920 frame; nothing once it has left. */
  place(seconds: number): { x: number; y: number } | undefined;
  start: number;
}

const FREEZE_SECONDS = 10;
const FORMATION_EVERY = 180;
/** The client plays its announcement first. */
const ANNOUNCEMENT = 3;
/** With more than this the screen is full. */
const CROWD = 70;
const FEW = 12;
/** The members of a flight follow each other at this distance, the first of them at twice the distance. */
const FILE_SECONDS = 0.5;

/** What flies over one table. The clients move it; here it is known what still lives and about where it is. */
export class Sky {
  private readonly targets = new Map<number, Target>();
  private nextID = 1;
  private formations: Timer | null = null;
  private wave: Timer | null = null;
  /** No waves before this. */
  private quietUntil = 0;
  private frozenFrom = 0;
  private frozenUntil = 0;
  /** All earlier freezes together. */
  private stood = 0;

  constructor(private readonly watchers: () => Iterable<Player>) {}

  /** For whoever comes in: his sky is empty, and he does not wait for it to fill. */
  open() {
    for (let wave = 0; wave < 3; wave++) this.sendFlights(drawWave());
    if (this.formations) return;
    this.formations = clock.every(FORMATION_EVERY, () => this.sendFormation());
    this.waitForWave();
  }

  close() {
    this.formations?.cancel();
    this.wave?.cancel();
    this.formations = this.wave = null;
    this.targets.clear();
    this.quietUntil = 0;
  }

  get(id: number) {
    return this.targets.get(id);
  }

  /** Takes a target out of the sky: whoever gets it has caught it, and nobody else can. */
  take(id: number): Target | undefined {
    const target = this.targets.get(id);
    this.targets.delete(id);
    return target;
  }

  /** What can be seen now or soon, with its place. */
  inSight(ahead = 0) {
    const time = this.time + ahead;
    const seen: { target: Target; x: number; y: number }[] = [];
    for (const target of this.targets.values()) {
      const place = target.place(time - target.start);
      if (place && place.x > 0 && place.x < 1080 && place.y > 0 && place.y < 1920) seen.push({ target, ...place });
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

  /** The time by which targets move: it stands while they do. */
  private get time() {
    return Math.max(this.frozenFrom, clock.now - (this.frozenUntil - this.frozenFrom)) - this.stood;
  }

  sendFlights(flights: Flight[]) {
    const list: Sent<'game.fish.s2c.SpawnItem'>[] = [];
    for (const { kind, count, route } of flights) {
      const speed = Math.round(speedOf(kind));
      for (let member = 0; member < count; member++) {
        const wait = member && FILE_SECONDS * (member + 1);
        const place = (seconds: number) => route.points[Math.max(0, Math.floor((seconds * speed) / ROUTE_STEP))];
        const fishID = this.add(kind, wait, place);
        list.push({ fishKind: kind, fishID, pathID: route.id, speed, multiple: multipleOf(kind) });
      }
    }
    push(this.watchers(), CMD_FISH.FISH_SPAWN, 'game.fish.s2c.FishSpawn', { list });
  }

  /** Sends everything away and lets a formation in. */
  sendFormation(formation: Formation = FORMATIONS[random(0, FORMATIONS.length)]!) {
    this.targets.clear();
    // A small one leaves room for others at once.
    const entrySeconds = formation.kinds.length > FEW ? formation.entrySeconds : 0;
    this.quietUntil = clock.now + ANNOUNCEMENT + entrySeconds;
    const fishList = formation.kinds.map((fishKind, slot) => {
      const fishID = this.add(fishKind, ANNOUNCEMENT, (seconds) => formation.place(slot, seconds));
      return { fishID, fishKind, multiple: multipleOf(fishKind) };
    });
    const { sceneKind } = formation;
    push(this.watchers(), CMD_FISH.SWITCH_SCENE, 'game.fish.s2c.SwitchScene', { sceneKind, fishList });
    clock.after(FORMATION_SECONDS, () => push(this.watchers(), CMD_FISH.SCENE_END, 'game.fish.s2c.SceneEnd'));
  }

  /** Something new every one to two seconds. */
  private waitForWave() {
    this.wave = clock.after(1 + random(), () => {
      for (const [id, target] of this.targets) if (!target.place(this.time - target.start)) this.targets.delete(id);
      const isQuiet = clock.now < Math.max(this.quietUntil, this.frozenUntil);
      if (!isQuiet && this.targets.size < CROWD) this.sendFlights(drawWave());
      this.waitForWave();
    });
  }

  private add(kind: number, wait: number, place: Target['place']) {
    const id = this.nextID++;
    this.targets.set(id, { id, kind, place, start: this.time + wait });
    return id;
  }
}
