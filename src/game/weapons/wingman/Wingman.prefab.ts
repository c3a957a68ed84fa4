/*
 * Builds the pair from two skeletons with the same animations, both in the middle of the node. The
 * clips for each side move its plane outwards.
 */
import { prefab } from '~/common/ui/prefab';
import { node, on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { Wingman } from './Wingman';

function build(self: Wingman) {
  self.left = on(new Skeleton('fishing/wingman'));
  self.right = on(new Skeleton('fishing/wingman'));
  return node({}, self.left, self.right);
}

export default prefab(Wingman, build, function* ({ left, right }) {
  left.setAnimation(0, 'in_l');
  right.setAnimation(0, 'in_r');
  yield 0.35;
  yield '';
});
