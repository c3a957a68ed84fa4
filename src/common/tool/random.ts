import { ports } from '~/engine/ports';

/**
 * A whole number from `low` on, drawn from `count` of them: `random(1, 100)` gives 1 to 100, `random(0, n)` an index
 * of a list of n. Without arguments a fraction from 0 to 1.
 */
export function random(low?: number, count?: number): number {
  const drawn = ports.random();
  return low === undefined || count === undefined ? drawn : Math.floor(drawn * count + low);
}
