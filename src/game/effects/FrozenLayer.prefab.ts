import { prefab } from '~/common/ui/prefab';
import { label, node, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { BESIDE, view } from '~/engine/view';
import { FrozenLayer } from './FrozenLayer';

/** The picture shows the top left corner; the others mirror it. It starts at the edge of the visible area. */
const corner = (sideX: 1 | -1, sideY: 1 | -1) => {
  const place = { x: (-sideX * (view.width + BESIDE)) / 2, y: (sideY * view.height) / 2, anchorX: 0, anchorY: 1 };
  return Object.assign(sprite('effs/eff_1_13_ani/eff_1_13_b/frost', place).node, { scaleX: sideX, scaleY: sideY });
};

export default prefab(
  FrozenLayer,
  (self) => {
    self.frost = node({ opacity: 0 }, corner(1, 1), corner(-1, 1), corner(1, -1), corner(-1, -1));
    self.frozenLabel = label('', { ...TEXT.line, size: 40 });
    return node({}, self.frost, self.frozenLabel);
  },
  function* (frost) {
    frost.setData(5);
    yield 1.9;
    yield '';
  },
);
