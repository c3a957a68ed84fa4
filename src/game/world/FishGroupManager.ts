import { getLocalType } from '~/common/define/targets';
import { FishManager } from './FishManager';
import { FishPathManager } from './FishPathManager';
import type { fish } from './fish';
import { paceOf } from './fishTypes';
import type { RoomController } from './RoomController';

/** Seconds between two targets in a file. After the leader the gap is twice as long. */
const GAP = 0.5;

/** Positions around a leader, in radii of its type. The first one is its own. */
const AROUND = '0,0 -1,1 0,-4 0,-2 1,1.5 -1,-1 0.5,-2 -0.5,-3 0.5,-3 -0.5,-2 1.5,1 0,-5 0.5,-5 0.5,-3 -1.5,1 1,-1'
  .split(' ')
  .map((place) => place.split(',').map(Number));

export const FishGroupManager = {
  /** Targets in a file, the leader first. */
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

  // For callers outside the game: the phone app, host pages and the console

  /** Slow targets, farther apart the larger they are. `places` sets their positions beside the leader's route. */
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

  /** The same as a loose flock. `AROUND` limits their number. */
  createFishRandGroup(room: RoomController, count: number, kind: number, path: number, multiple: number): fish[] {
    return this.createFishLineGroup(room, Math.min(count, AROUND.length), kind, path, multiple, AROUND);
  },
};
