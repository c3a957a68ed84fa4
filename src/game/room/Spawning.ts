import { FishInfo, type SpawnItem } from '~/common/datamodel/fish/FishInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { getLocalType } from '~/common/define/targets';
import type { Timer } from '~/engine/clock';
import { showPlaneGroupCommingAnim } from '../effects/banners';
import { FishGroupManager } from '../world/FishGroupManager';
import { FishMatrixManager } from '../world/FishMatrixManager';
import { isHaveFishClient } from '../world/fishTypes';
import { FORMATION_SECONDS } from '../world/formationPlaces';
import { RoomFeature } from './RoomFeature';

/** Scenes from this kind on are formations. */
const FIRST_FORMATION = 101;
/** Seconds until a formation appears. */
const LEAD_IN = 3;

/** After sleeps of more seconds the room asks for a new sky, which is empty for a moment. */
const SHORT_SLEEP = 8;

/** Splits the list into groups: neighbours of the same kind on the same route. */
function runsOf(list: SpawnItem[]): SpawnItem[][] {
  const runs: SpawnItem[][] = [];
  for (const item of list) {
    const run = runs.at(-1);
    if (run && run[0]!.fishKind === item.fishKind && run[0]!.pathID === item.pathID) run.push(item);
    else runs.push([item]);
  }
  return runs;
}

/** Creates the targets that the server sends: single ones, groups and formations. */
export class Spawning extends RoomFeature {
  private leadIn?: Timer;
  /** Targets that were caught before this client has shown their formation, which others may see earlier. */
  private readonly missed = new Set<number>();
  private matrixAction?: Timer;
  /** True from the end of a long sleep until the new sky begins. */
  private isOutdated = false;

  override onLoad() {
    this.bind(FishInfo, 'fishSpawnList', ({ value }) => {
      // Targets that arrive while the sky is frozen are dropped.
      if (value && !this.room.frost.isFrozen) for (const run of runsOf(value)) this.addFishGroup(run);
    });
    this.bind(FishInfo, 'switchScene', ({ value }) => {
      if (value && value.sceneKind >= FIRST_FORMATION && !this.isOutdated) this.createMatrix();
    });
    this.bind(FishInfo, 'catchFish', ({ value }) => {
      // Only those of the formation: the id of a target that is here may soon belong to a new one.
      if (value && this.leadIn && !this.room.getFishByFishid(value.fishID)) this.missed.add(value.fishID);
    });
    this.bind(FishInfo, 'sceneEnd', () => this.matrixEnd());
    this.listen('onReturn', ({ slept }) => slept > SHORT_SLEEP && this.beginAnew());
    this.bind(FishInfo, 'gameConfig', () => {
      this.isOutdated = false;
    });
  }

  /**
   * Requests a new sky. All that was sent during a sleep arrives on waking: those targets would start now, though many
   * are gone for the server.
   */
  private beginAnew() {
    this.isOutdated = true;
    this.leadIn?.cancel();
    TableInfo.sendGameOptionRequest(true);
  }

  /** The speed and the multiple of the last target apply to the whole group. */
  private addFishGroup(run: SpawnItem[]) {
    const { fishKind, pathID, speed, multiple } = run.at(-1)!;
    if (!isHaveFishClient(getLocalType(fishKind))) return;
    // A server may send a target twice, or give its id to a new one while it is still in the sky here.
    for (const { fishID } of run) this.room.getFishByFishid(fishID)?.fishDead();
    const group = FishGroupManager.createFishGroup(this.room, run.length, fishKind, pathID, speed, multiple);
    for (const [index, target] of group.entries()) target.enter(run[index]!.fishID);
  }

  private createMatrix() {
    const { room } = this;
    for (const target of [...room.fishData]) target.quickGoOut();
    room.banners.show(() => showPlaneGroupCommingAnim(room.warningNode), LEAD_IN);
    room.isCreateMatrix = true;
    this.leadIn?.cancel();
    this.missed.clear();
    this.leadIn = this.scheduleOnce(() => {
      this.leadIn = undefined;
      const { sceneKind, fishList } = FishInfo.switchScene!;
      FishMatrixManager.createFishMatrix(room, sceneKind, fishList);
      for (const id of this.missed) room.getFishByFishid(id)?.destroy();
    }, LEAD_IN);
    this.matrixAction = this.scheduleOnce(() => this.matrixEnd(), FORMATION_SECONDS);
  }

  private matrixEnd() {
    this.matrixAction?.cancel();
    this.room.isCreateMatrix = false;
  }
}
