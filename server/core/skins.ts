import { type Player, partOf } from './players';
import { seconds } from './time';

const FOREVER = -1;

/** The skin that everybody has. */
const DEFAULT = 1;

/** The skin that comes with a VIP level. Activities give the others. */
export const VIP_SKIN = { id: 2, name: '翠翼', level: 3 };

/** Until when each player has each skin, in seconds. */
const owned = partOf('skins', (): Record<number, number> => ({}));

/**
 * Gives a skin for good, or adds seconds to the time that is left. Returns the seconds that the player can't use, since he
 * has it for good.
 */
export function giveSkin(player: Player, id: number, time = FOREVER): number {
  const left = skinTime(player, id);
  const isForever = time === FOREVER || left === FOREVER;
  owned(player)[id] = isForever ? FOREVER : seconds() + left + time;
  return isForever ? Math.max(0, left) + Math.max(0, time) : 0;
}

/** Seconds for which the player still has a skin: -1 is for good, 0 means that he has not got it. */
export function skinTime(player: Player, id: number): number {
  if (id === DEFAULT || (id === VIP_SKIN.id && player.memberOrder >= VIP_SKIN.level)) return FOREVER;
  const until = owned(player)[id] ?? 0;
  return until === FOREVER ? FOREVER : Math.max(0, until - seconds());
}

/** The skin that the player uses; the default one, if his has expired. */
export function wornSkin(player: Player): number {
  if (skinTime(player, player.skinID) === 0) player.skinID = DEFAULT;
  return player.skinID;
}
