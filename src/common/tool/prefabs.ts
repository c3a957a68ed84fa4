import type { getRewardLayer } from '~/hall/reward/getRewardLayer';
import type { popNormalWindow } from './popup/popNormalWindow';
import type { prefabs_tips } from './popup/prefabs_tips';

/**
 * The screens that are opened by name, and their components. The name is that of the file `<name>.prefab.ts`; the
 * type imports tie nobody to anybody. Names without an entry here may be opened too, as plain components.
 */
export interface Prefabs {
  getRewardLayer: getRewardLayer;
  popNormalWindow: popNormalWindow;
  tip: prefabs_tips;
}
