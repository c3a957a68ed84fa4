/*
 * Builds the layer of the meteor shower around one empty node, which later carries the stones. The
 * sample's stones get callbacks that do nothing, so they need neither a room nor a server.
 */
import { prefab } from '~/common/ui/prefab';
import { node } from '~/common/widget/kit';
import { LiuXingYuLayer } from './LiuXingYuLayer';
import { LiuXingYuStone } from './LiuXingYuStone';

function build(self: LiuXingYuLayer) {
  self.areaNode = node({});
  return node({}, self.areaNode);
}

/** For the picture: three stones, one after another. */
function* fall({ areaNode }: LiuXingYuLayer) {
  for (const [index, x] of [-170, 170, 0].entries()) {
    const stone = new LiuXingYuStone({ isOwn: true, onImpact() {}, report() {} });
    areaNode.addChild(stone.setPosition(x, 100 * index));
    stone.dealStoneLife(0.15 * index);
  }
  // By now the first stone bursts, the second just lands after its fall of 0.45 seconds, and the
  // third is still in the air.
  yield 0.6;
  yield '';
}

export default prefab(LiuXingYuLayer, build, fall);
