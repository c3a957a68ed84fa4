import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { FishType, getLocalType } from '~/common/define/targets';
import { observable } from '~/engine/observable';
import type { gameLayer } from '../gameLayer';
import { FishPathManager } from './FishPathManager';
import { fish } from './fish';
import { isBomb } from './fishTypes';
import type { Way } from './LineFish';
import type { RoomController } from './RoomController';

/** On these routes targets always point down the screen. */
const GLIDING = [1012, 2030, 2031, 2033, 2034, 3000, 3001, 3100, 10000, 10002];

/** Gives everything in the room access to it, keeps the choice of room, and creates targets. */
class FishManagerModel extends observable('FishManager', () => ({
  gameLayer: null as gameLayer | null,
})) {
  private roomIndex = 1;
  private roomNodeIndex = 1;

  setSceneGameLayer(room: gameLayer | null) {
    this.setGameLayer(room);
  }
  setRoomIndex(index: number) {
    this.roomIndex = index;
  }
  getRoomIndex() {
    return this.roomIndex;
  }
  /** The index of the game server. */
  setRoomNodeIndex(index: number) {
    this.roomNodeIndex = index;
  }
  getRoomNodeIndex() {
    return this.roomNodeIndex || 1;
  }

  /** The multiples between two limits; none while a limit is unknown. */
  getCurrentSceneBullet(low?: number, high?: number): number[] {
    if (low === undefined || high === undefined) return [];
    return HallFortUpgradeInfo.fortLv.filter((multiple) => multiple >= low && multiple <= high);
  }

  /** Creates a target of the server's type. `way` is its route by default. `enter` adds it to the room. */
  createSpecificFish(
    room: RoomController,
    kind: number,
    path: number,
    speed: number,
    multiple: number,
    way: Way = FishPathManager.createFishPath(path, speed),
  ) {
    const type = getLocalType(kind);
    // Special targets and bombs stay upright.
    const turns = type < FishType.FISH_MONKEY && !isBomb(type) && !GLIDING.includes(path);
    return new fish(room, type, multiple, way, turns);
  }
}
export const FishManager = new FishManagerModel();
