/*
 * Builds the popup with the five faces 0 to 4 and a hint below. The items go to `itemList`, which
 * the layer marks anew whenever the face changes.
 */
import { prefab } from '~/common/ui/prefab';
import { label, popup, WIDE } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { headGrid } from './headGrid';
import { headLayer } from './headLayer';

export default prefab(headLayer, (self) => {
  const { node, items } = headGrid([0, 1, 2, 3, 4], (face) => () => self.onClickHead(face));
  self.itemList = items;
  return popup(
    { title: '更换头像', width: WIDE, close: () => self.onClickClose() },
    node,
    label('点击头像即可更换', { ...TEXT.caption, size: 30 }),
  );
});
