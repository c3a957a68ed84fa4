import { ports } from '~/engine/ports';

/** A fraction from 0 to 1. */
export const random = () => ports.random();
/** A fraction that always belongs to this whole number. Numbers next to each other get very different ones. */
export const scattered = (index: number) => (index * 0.618034) % 1;
/** A whole number from the first to the last. */
export const between = (first: number, last: number) => Math.floor(random() * (last - first + 1) + first);
/** A random member of a list; undefined if the list is empty. */
export const pick = <T>(list: readonly T[]) => list[between(0, list.length - 1)];
/** The members of a list in random order. They must differ. */
export function shuffled<T>(list: readonly T[], nextFraction = random): T[] {
  const places = new Map(list.map((one) => [one, nextFraction()]));
  return list.toSorted((a, b) => places.get(a)! - places.get(b)!);
}
