/*
 * Builds the flying gift from a single sprite and previews it with a rose.
 */
import { prefab } from '~/common/ui/prefab';
import { node, sprite } from '~/common/widget/kit';
import { ROSE } from './animations';
import { giveGoodsArmature } from './giveGoodsArmature';

export default prefab(
  giveGoodsArmature,
  (self) => {
    self.icon = sprite('');
    return node({}, self.icon);
  },
  function* (gift) {
    gift.setData({ goodsID: ROSE });
    // Must come before playAction, which reads the goal when it starts.
    gift.addLinePathTo({ x: 900, y: 1600 });
    gift.playAction();
    yield 0.9;
    yield '';
  },
);
