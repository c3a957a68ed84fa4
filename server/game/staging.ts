import { FishType, type SpecialType } from '~/common/define/targets';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { giveSkin } from '../core/skins';
import { pushCannonState } from './cannon';
import { runsOf } from './runs';
import { energy, win } from './shots';
import type { Sighting } from './sky';
import type { Seat } from './table';
import { ROUTES } from './targets';
import { CAST_STAKES, castPhoenix, castWingmen, phoenix, type Weapon, wingmen } from './weapons';

/** The names of what each special target starts; a crate has four contents. */
const BRINGS: Record<SpecialType, string[]> = {
  [FishType.FISH_SUPPLYCRATE]: ['laser', 'blackHole', 'fireBall', 'envelopeBomb'],
  [FishType.FISH_METEOR]: ['meteor'],
  [FishType.FISH_MONEYTREE]: ['moneyTree'],
  [FishType.FISH_MONKEY]: ['monkey'],
  [FishType.FISH_CAISHEN]: ['reels'],
  [FishType.FISH_ZHADAN]: ['lightning'],
  [FishType.FISH_FROZEN]: ['freeze'],
  [FishType.FISH_DAZHADAN]: ['bomb'],
};
const STAGED = new Map(
  Object.entries(BRINGS).flatMap(([type, names]) =>
    names.map((name, index) => [name, { type: Number(type), supply: index + 1 }]),
  ),
);

/** The weapons that skins start, without a catch. */
const SKILLS: Record<string, [skin: number, weapon: Weapon, cast: (seat: Seat, stake: number) => boolean]> = {
  phoenix: [4, phoenix, castPhoenix],
  wingmen: [5, wingmen, castWingmen],
};
export const stagedNames = [...STAGED.keys(), ...Object.keys(SKILLS)];

/** Gives the player the skin that a weapon needs. Call it before he sits down, so that his plane shows it. */
export function wearSkinFor(player: Player, name: string) {
  const [skin] = SKILLS[name] ?? [];
  if (!skin) return;
  giveSkin(player, skin);
  player.skinID = skin;
}

const stakeOf = ({ player, table }: Seat) => Math.min(player.gunLevel, table.room.maxMultiple);
/** Charges of a skin's weapon. The button then shows three full ones, and a ring for the rest. */
const CHARGES = 3.4;
/** Seconds until another target is sent, in case somebody has shot the first. */
const STAGE_PERIOD = 9;
const isCentral = ({ x, y }: Sighting) => x > 250 && x < 830 && y > 900 && y < 1500;

/**
 * For screenshots: sends a special target. The returned function catches it for a seat once it is near the middle of
 * the screen, or fires the weapon of a skin. It returns whether that worked.
 */
export function stage(own: Seat, name: string) {
  const { sky } = own.table;
  const [, weapon, cast] = SKILLS[name] ?? [];
  if (cast)
    return (caster: Seat) => {
      const { player } = caster;
      const charges = CHARGES * CAST_STAKES * stakeOf(caster);
      wearSkinFor(player, name);
      Object.assign(energy(player), { phoenix: charges, wingman: charges });
      pushCannonState(player);
      // Companions fire it by themselves as soon as they can.
      return caster === own ? cast(own, stakeOf(own)) : runsOf(caster, weapon!).length > 0;
    };
  const { type, supply } = STAGED.get(name)!;
  let next = 0;
  return (catcher: Seat) => {
    if (clock.now >= next) {
      sky.sendFlight({ type, count: 1, route: ROUTES.gliding[0]! });
      next = clock.now + STAGE_PERIOD;
    }
    const sighting = sky.inSight().find((one) => one.target.type === type && isCentral(one));
    if (sighting) win(catcher, sighting.target, stakeOf(catcher), supply);
    return Boolean(sighting);
  };
}
