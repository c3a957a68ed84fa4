import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';

/** A node that plays an animation once and then removes itself. */
export function playOnce(path: string, clip: string, onEnd?: () => void): Node {
  const node = new Node(clip);
  const skeleton = node.addComponent(new Skeleton(path));
  skeleton.onComplete = () => {
    node.destroy();
    onEnd?.();
  };
  skeleton.setAnimation(0, clip);
  return node;
}
