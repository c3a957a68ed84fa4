import type { Point } from '~/engine/actions';
import { Skeleton } from '~/engine/widgets/skeleton';
import { WinPrompt } from './WinPrompt';

/** Skins are as wide, with some air around them; their animations don't say so. */
const SKIN_WIDTH = 200;

/** Ends the great weapons and games of the own seat: `room.banners.celebrate` opens it. */
export class RewardPrompt extends WinPrompt {
  /** The plane or skin that won moves in the middle. */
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
