import { view } from '~/engine/view';
import type { fish } from '../world/fish';

/** Whether a target can be shot at: it lives, and its middle is on the screen. */
export const checkFishValid = (target: fish | null | undefined): target is fish =>
  Boolean(target?.isValid) && !target!.isFishOutScreen();

/** The own bar covers what lies below. */
const BAR_TOP = 150 - view.height / 2;
/** A lock picks targets that the player can see. */
export const canBeLocked = (target: fish | null | undefined): target is fish =>
  checkFishValid(target) && target.y > BAR_TOP;

/** A copy of the list with the highest types first; equal ones keep their order. */
export const cheackBigFishList = (list: readonly fish[]): fish[] =>
  [...list].sort((one, other) => other._fishType - one._fishType);
