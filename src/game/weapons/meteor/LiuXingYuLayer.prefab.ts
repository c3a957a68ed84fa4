import { prefab } from '~/common/ui/prefab';
import { node } from '~/common/widget/kit';
import { LiuXingYuLayer } from './LiuXingYuLayer';

function build(self: LiuXingYuLayer) {
  self.areaNode = node({});
  return node({}, self.areaNode);
}

export default prefab(LiuXingYuLayer, build);
