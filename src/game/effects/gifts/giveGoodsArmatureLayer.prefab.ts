/*
 * Starts with an empty node, because setData itself adds the skeleton, and previews the show with
 * the car.
 */
import { prefab } from '~/common/ui/prefab';
import { node } from '~/common/widget/kit';
import { CAR } from './animations';
import { giveGoodsArmatureLayer } from './giveGoodsArmatureLayer';

export default prefab(
  giveGoodsArmatureLayer,
  () => node({}),
  function* (layer) {
    layer.setData({ goodsID: CAR });
    layer.playAction();
    yield 1.5;
    yield '';
  },
);
