/*
 * Builds the popup of pack 20. `index` must be set before `fixedPackPopup` looks it up.
 */
import { prefab } from '~/common/ui/prefab';
import { fixedPack } from './fixedPack';
import { fixedPackPopup } from './fixedPackPopup';

export default prefab(fixedPack, (self) => {
  Object.assign(self, { index: 20, soldOut: '已购买该礼包！' });
  return fixedPackPopup(self, { title: '至尊礼包', set: 'red', image: 'hall/shop/libao3' });
});
