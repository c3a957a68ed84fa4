import { type Player, partOf } from './players';
import { seconds } from './time';

const FOREVER = -1;

/** Whoever has this one needs no other. */
const DEFAULT = 1;

/** The VIP levels hand one out; the others come from activities. */
export const VIP_SKIN = { id: 2, name: '翠翼', level: 3 };

/** The skins that a player has got, and when each of them leaves him. */
const owned = partOf('skins', (): Record<number, number> => ({}));

/** Hands a skin out, for good or for a time that adds to what is left. */
export function giveSkin(player: Player, id: number, time = FOREVER) {
  const left = skinTime(player, id);
  const isForever = time === FOREVER || left === FOREVER;
  owned(player)[id] = isForever ? FOREVER : seconds() + left + time;
}

/** Seconds for which the player still has a skin: -1 for good, 0 when he has not got it. */
export function skinTime(player: Player, id: number): number {
  if (id === DEFAULT || (id === VIP_SKIN.id && player.memberOrder >= VIP_SKIN.level)) return FOREVER;
  const until = owned(player)[id] ?? 0;
  return until === FOREVER ? FOREVER : Math.max(0, until - seconds());
}

/** The skin that the player wears; one that has run out gives way to the first. */
export function wornSkin(player: Player): number {
  if (skinTime(player, player.skinID) === 0) player.skinID = DEFAULT;
  return player.skinID;
}
