import { fromBottom } from '~/engine/view';
import type { fish } from '../world/fish';

/** Whether a target can be hit: it is alive, and its middle is on the screen. */
export const checkFishValid = (target: fish | null | undefined): target is fish =>
  Boolean(target?.isValid) && !target!.isFishOutScreen();

/** The height of the own bar, which covers everything below its upper edge. */
const BAR = 150;
/** Whether the player sees the target. The lock card picks no others. */
export const canBeLocked = (target: fish | null | undefined): target is fish =>
  checkFishValid(target) && target.y > fromBottom(BAR);

/** Returns a copy of the list with the highest types first. Equal types keep their order. */
export const cheackBigFishList = (list: readonly fish[]): fish[] =>
  [...list].sort((one, other) => other._fishType - one._fishType);
