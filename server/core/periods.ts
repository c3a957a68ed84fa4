import { type Player, partOf } from './players';

/**
 * A part of each player that begins anew with each period: `partSince(startOfDay, 'reels', () => ({ … }))`. Before it does,
 * `settle` can give him what he still has to get of the last one.
 */
export function partSince<T extends object>(
  start: () => number,
  name: string,
  defaults: () => T,
  settle?: (player: Player, last: T & { start: number }) => void,
): (player: Player) => T {
  const part = partOf(name, () => ({ ...defaults(), start: start() }));
  return (player) => {
    const known = part(player);
    if (known.start === start()) return known;
    const last = { ...known };
    Object.assign(known, defaults(), { start: start() });
    settle?.(player, last);
    return known;
  };
}
