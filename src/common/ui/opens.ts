import { POP_LAYER_ZORDER } from '~/config/state';
import { openPrefab, type ScreenName } from './screens';

/** A click that opens a screen without further settings. */
export const opens =
  (name: ScreenName, order = POP_LAYER_ZORDER) =>
  () => {
    openPrefab(name, null, { order });
  };

/** The same, below all other popups. */
export const opensBelow = (name: ScreenName) => opens(name, 0);
