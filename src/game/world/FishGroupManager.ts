import { getLocalType } from '~/common/define/targets';
import { FishManager } from './FishManager';
import { FishPathManager } from './FishPathManager';
import type { fish } from './fish';
import { paceOf } from './fishTypes';
import type { RoomController } from './RoomController';

/** Seconds between two targets that follow each other; the first leaves its leader two of them. */
const GAP = 0.5;

/** Places around a leader, in radii of its kind; its own comes first. */
const AROUND = '0,0 -1,1 0,-4 0,-2 1,1.5 -1,-1 0.5,-2 -0.5,-3 0.5,-3 -0.5,-2 1.5,1 0,-5 0.5,-5 0.5,-3 -1.5,1 1,-1'
  .split(' ')
  .map((place) => place.split(',').map(Number));

export const FishGroupManager = {
  /** Targets that fly one behind the other, the leader first. */
  createFishGroup(
    room: RoomController,
    count: number,
    kind: number,
    path: number,
    speed: number,
    multiple: number,
  ): fish[] {
    return Array.from({ length: count }, (_, i) => {
      const way = FishPathManager.createFishPath(path, speed, i && GAP * (i + 1));
      return FishManager.createSpecificFish(room, kind, path, speed, multiple, way);
    });
  },

  /** Slow ones, the farther apart the larger their kind is; each may have a place beside the leader's route. */
  createFishLineGroup(
    room: RoomController,
    count: number,
    kind: number,
    path: number,
    multiple: number,
    places: number[][] = [],
  ): fish[] {
    const { seconds, radius } = paceOf(getLocalType(kind));
    const gap = (seconds * radius * 2) / 1080 + 2;
    return Array.from({ length: count }, (_, i) => {
      const [x = 0, y = 0] = places[i] ?? [];
      const way = FishPathManager.createFishPath(path, 0, i && gap * i + 1.5, { x: x * radius, y: y * radius });
      return FishManager.createSpecificFish(room, kind, path, 0, multiple, way);
    });
  },

  /** The same as a loose flock, of as many as it has places for. */
  createFishRandGroup(room: RoomController, count: number, kind: number, path: number, multiple: number): fish[] {
    return this.createFishLineGroup(room, Math.min(count, AROUND.length), kind, path, multiple, AROUND);
  },
};
