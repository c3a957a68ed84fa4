import { FishManager } from './FishManager';
import type { fish } from './fish';
import type { RoomController } from './RoomController';

export const FishGroupManager = {
  /** Targets that fly one behind the other, the leader first: 1 s behind it the next, each further one 0.5 s later. */
  createFishGroup(
    room: RoomController,
    count: number,
    kind: number,
    path: number,
    speed: number,
    multiple: number,
  ): fish[] {
    return Array.from({ length: count }, (_, i) =>
      FishManager.createSpecificFish(room, kind, path, speed, multiple, i && i + 1),
    );
  },
};
