/*
 * Builds the popup with the six faces 0 to 5 and hands the items to `heads`, where `onLoad` marks
 * the current one.
 */
import { prefab } from '~/common/ui/prefab';
import { popup, WIDE } from '~/common/widget/kit';
import { headChangeLayer } from './headChangeLayer';
import { headGrid } from './headGrid';

export default prefab(headChangeLayer, (self) => {
  const { node, items } = headGrid([0, 1, 2, 3, 4, 5], (face) => () => self.onClickHead(face));
  self.heads = items;
  return popup({ title: '更换头像', width: WIDE, close: () => self.onClickClose() }, node);
});
