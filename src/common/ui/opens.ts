import { POP_LAYER_ZORDER } from '~/config/state';
import { openPrefab, type ScreenName } from './screens';

/** What a click on a button does whose screen is opened as it is. */
export const opens =
  (name: ScreenName, order = POP_LAYER_ZORDER) =>
  () => {
    openPrefab(name, null, { order });
  };

/** These stand below all other popups. */
export const opensBelow = (name: ScreenName) => opens(name, 0);
