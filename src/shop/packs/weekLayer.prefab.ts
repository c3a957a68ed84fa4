/*
 * Builds the popup of pack 23, which has no `soldOut` and so isn't checked.
 */
import { prefab } from '~/common/ui/prefab';
import { fixedPack } from './fixedPack';
import { fixedPackPopup } from './fixedPackPopup';

export default prefab(fixedPack, (self) => {
  Object.assign(self, { index: 23 });
  return fixedPackPopup(self, { title: '周卡礼包', set: 'blue', image: 'hall/shop/libao1' });
});
