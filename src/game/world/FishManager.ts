import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { FishType, getLocalType } from '~/common/define/targets';
import { observable } from '~/engine/observable';
import type { gameLayer } from '../gameLayer';
import { FishPathManager } from './FishPathManager';
import { fish } from './fish';
import { isBomb } from './fishTypes';
import type { Way } from './LineFish';
import type { RoomController } from './RoomController';

/** On these routes a target glides with its nose down the screen. */
const GLIDING = [1012, 2030, 2031, 2033, 2034, 3000, 3001, 3100, 10000, 10002];

/** The way to the room for all that lives in it, what was chosen in the hall, and the maker of targets. */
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
  /** The line to the game server. */
  setRoomNodeIndex(index: number) {
    this.roomNodeIndex = index;
  }
  getRoomNodeIndex() {
    return this.roomNodeIndex || 1;
  }

  /** The multiples that a shot can have between two bounds; none while a bound is unknown. */
  getCurrentSceneBullet(low?: number, high?: number): number[] {
    if (low === undefined || high === undefined) return [];
    return HallFortUpgradeInfo.fortLv.filter((multiple) => multiple >= low && multiple <= high);
  }

  /** A target of a server kind at the start of its route, or of a way of its own; `enter` brings it into the room. */
  createSpecificFish(
    room: RoomController,
    kind: number,
    path: number,
    speed: number,
    multiple: number,
    way: Way = FishPathManager.createFishPath(path, speed),
  ) {
    const type = getLocalType(kind);
    // The special targets stay upright, and so do bombs.
    const turns = type < FishType.FISH_MONKEY && !isBomb(type) && !GLIDING.includes(path);
    return new fish(room, type, multiple, way, turns);
  }
}
export const FishManager = new FishManagerModel();
