import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { clamp } from '~/engine/clamp';
import { storage } from '~/engine/storage';
import { FishManager } from '../world/FishManager';

// Which multiples a seat's shots can have: what the room allows, and the level of the player's cannon.

/** Players whose cannon can't do more have no choice of multiples, and no skill cards. */
export const FIRST_CHOICE = 500;
/** In this room multiples beyond its range are on offer, too: they lead to the next one. */
export const ROOM_WITH_NEXT = 2;

/** The room's configuration comes before any seat. */
export const limits = () => {
  const { bulletMultipleMin: min, bulletMultipleMax: max } = FishInfo.gameConfig!;
  return { min, max };
};

/** What fits in with the room. */
export function fitMultiple(multiple: number) {
  const { min, max } = limits();
  return clamp(multiple, min, max);
}

const keyOfLast = () => `${AccountInfo.userId}_${FishManager.getRoomIndex()}_ziDanCost`;
export const rememberMultiple = (multiple: number) => storage.set(keyOfLast(), String(multiple));

/** With which a seat begins; the own one with what the player had when he was last here, if his cannon can do it. */
export function startingMultiple({ chairID, gunLevel, userID }: RoomUserRecord): number {
  const last = Number(storage.get(keyOfLast()));
  const possible = FishManager.getCurrentSceneBullet(limits().min, fitMultiple(gunLevel));
  if (userID === AccountInfo.userId && possible.includes(last)) return last;
  return gunLevel ? fitMultiple(gunLevel) : FishInfo.getChairIDFortInfo(chairID)?.cost || limits().min;
}

/** The multiples that the player may choose: from 500 on, or just his cannon's level if that is lower. */
export function choicesOf({ gunLevel }: RoomUserRecord): number[] {
  const { min, max } = limits();
  const top = Math.max(min, FishManager.getRoomIndex() === ROOM_WITH_NEXT ? gunLevel : Math.min(gunLevel, max));
  return FishManager.getCurrentSceneBullet(Math.max(min, Math.min(FIRST_CHOICE, top)), top);
}

/** The highest that so many coins pay for; the room's lowest if they pay for none. */
export function affordableMultiple(coins: number): number {
  const { min } = limits();
  return FishManager.getCurrentSceneBullet(min, coins).at(-1) ?? min;
}
