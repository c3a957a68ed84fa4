/**
 * Copies the members into a list, so that some may join or leave while a frame loops over it. The list is reused: a new
 * one in each frame would bring garbage collection in the middle of the game.
 */
export function turnsOf<T>(members: Set<T>, list: T[]): T[] {
  let count = 0;
  for (const member of members) list[count++] = member;
  list.length = count;
  return list;
}
