/**
 * Who has a turn in this frame: what joins or leaves meanwhile changes nothing. The list is filled anew each time, since
 * a new one for every frame would be swept up in the middle of the play.
 */
export function turnsOf<T>(members: Set<T>, list: T[]): T[] {
  let count = 0;
  for (const member of members) list[count++] = member;
  list.length = count;
  return list;
}
