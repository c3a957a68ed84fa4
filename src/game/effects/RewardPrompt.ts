import type { Point } from '~/engine/actions';
import { Skeleton } from '~/engine/widgets/skeleton';
import { WinPrompt } from './WinPrompt';

/** The width of a skin with some space. Their animations have no size. */
const SKIN_WIDTH = 200;

/** Shows the win of the own seat's large weapons and games. Opened by `room.banners.celebrate`. */
export class RewardPrompt extends WinPrompt {
  /** Shows the plane or skin that won, animated. */
  initData(score: number, skeletonPath?: string, offset: Point = { x: 0, y: 0 }, animName = 'idle1') {
    const frame = this.skeleton.part('plane')!;
    if (skeletonPath) {
      const plane = frame.children[0]!.addComponent(new Skeleton(skeletonPath));
      plane.setAnimation(0, animName, true);
      plane.node.setPosition(offset.x, offset.y).scale = frame.width / (plane.node.width || SKIN_WIDTH);
    }
    this.celebrate(score, 'jiesuan');
    this.payCoins();
  }
}
