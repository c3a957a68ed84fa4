/*
 * Builds the flying bird and the board that shows the own win. PhoneixNode moves the bird, hides
 * the board at the start and shows it with the first win.
 */
import { prefab } from '~/common/ui/prefab';
import { label, node, on, picture, sprite } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import { Skeleton } from '~/engine/widgets/skeleton';
import { CoinCount } from '../../seat/CoinCount';
import { PhoneixNode } from './PhoneixNode';

function build(self: PhoneixNode) {
  // The size of this skeleton's node becomes the box that hits targets.
  self.bird = on(new Skeleton('fishing/phoenix'));
  self.bird.setAnimation(0, 'idle', true);
  const total = label('', { ...money(80), fit: 400 }, { x: 20, y: 4 });
  // Counts up without delay: the coins fly only at the end, all together.
  self.liveSelfLabel = total.node.addComponent(new CoinCount(String, 0));
  self.liveSelfNode = node(
    { x: -50, y: 724 },
    sprite('effs/jiesuan/board', { scale: 0.68 }),
    picture('hall/skins/skin_4/skin_skill', 130, 130, { x: -250 }),
    total,
  );
  // The board is the bird's sibling, not its child, so it stays in place while the bird crosses
  // the screen.
  return node({}, self.bird, self.liveSelfNode);
}

export default prefab(PhoneixNode, build, ({ liveSelfLabel }) => {
  liveSelfLabel.show(0);
  liveSelfLabel.show(86_400);
});
