import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { clamp } from '~/engine/clamp';
import { storage } from '~/engine/storage';
import { FishManager } from '../world/FishManager';

// The multiples that a seat can shoot with. They depend on the room and on the level of the player's cannon.

/** The lowest multiple in the player's list. A cannon of this level also unlocks the skill cards. */
export const FIRST_CHOICE = 500;
/** In this room, the list also contains multiples above the room's limit. They lead to the next room. */
export const ROOM_WITH_NEXT = 2;

/** The room's lowest and highest multiple. Call it only after the room's configuration has arrived. */
export const limits = () => {
  const { bulletMultipleMin: min, bulletMultipleMax: max } = FishInfo.gameConfig!;
  return { min, max };
};

/** Returns the nearest multiple that the room allows. */
export function fitMultiple(multiple: number) {
  const { min, max } = limits();
  return clamp(multiple, min, max);
}

const keyOfLast = () => `${AccountInfo.userId}_${FishManager.getRoomIndex()}_ziDanCost`;
export const rememberMultiple = (multiple: number) => storage.set(keyOfLast(), String(multiple));

/** The multiple that a seat starts with. For the own seat it is that of the last visit, if still possible. */
export function startingMultiple({ chairID, gunLevel, userID }: RoomUserRecord): number {
  const last = Number(storage.get(keyOfLast()));
  const possible = FishManager.getCurrentSceneBullet(limits().min, fitMultiple(gunLevel));
  if (userID === AccountInfo.userId && possible.includes(last)) return last;
  return gunLevel ? fitMultiple(gunLevel) : FishInfo.getChairIDFortInfo(chairID)?.cost || limits().min;
}

/** The multiples in the player's list: from 500 up, or only his cannon's level if that is lower. */
export function choicesOf({ gunLevel }: RoomUserRecord): number[] {
  const { min, max } = limits();
  const top = Math.max(min, FishManager.getRoomIndex() === ROOM_WITH_NEXT ? gunLevel : Math.min(gunLevel, max));
  return FishManager.getCurrentSceneBullet(Math.max(min, Math.min(FIRST_CHOICE, top)), top);
}

/** The highest multiple that the coins pay for, or the room's lowest if they pay for none. */
export function affordableMultiple(coins: number): number {
  const { min } = limits();
  return FishManager.getCurrentSceneBullet(min, coins).at(-1) ?? min;
}
