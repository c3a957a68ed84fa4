import { type Player, partOf } from './players';

/** A part of each player that begins anew with each period: `partSince(startOfDay, 'reels', () => ({ … }))`. */
export function partSince<T extends object>(
  start: () => number,
  name: string,
  defaults: () => T,
): (player: Player) => T {
  const part = partOf(name, () => ({ ...defaults(), start: start() }));
  return (player) => {
    const known = part(player);
    return known.start === start() ? known : Object.assign(known, defaults(), { start: start() });
  };
}
