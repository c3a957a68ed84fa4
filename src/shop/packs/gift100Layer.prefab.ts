/*
 * Builds the popup of pack 19. `index` comes first, because `fixedPackPopup` reads it.
 */
import { prefab } from '~/common/ui/prefab';
import { fixedPack } from './fixedPack';
import { fixedPackPopup } from './fixedPackPopup';

export default prefab(fixedPack, (self) => {
  Object.assign(self, { index: 19, soldOut: '已购买该礼包！' });
  return fixedPackPopup(self, { title: '豪华礼包', set: 'violet', image: 'hall/shop/libao2' });
});
