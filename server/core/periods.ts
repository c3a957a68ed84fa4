import { type Player, partOf } from './players';

/**
 * Data of each player that is reset at the start of each period: `partSince(startOfDay, 'reels', () => ({ … }))`.
 * `settle` receives the old data, and can give the player what he had not claimed.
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
