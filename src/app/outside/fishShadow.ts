import { always } from '~/engine/actions';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import type { fish } from '~/game/world/fish';
import { targetPicture } from '~/game/world/fishTypes';

const BELOW = 50;

/** A dark copy of a target that flies below it and is removed with it. */
export class fishShadow extends Node {
  constructor(target: fish) {
    super('shadow');
    this.addComponent(new Skeleton(targetPicture(target._fishType))).setAnimation(0, 'fly', true);
    Object.assign(this, { color: 0x0a0a0a, opacity: 128 });
    this.runAction(
      always(() => {
        this.setPosition(target.x, target.y - BELOW).angle = target.angle;
        if (target.isKilled) this.destroy();
      }),
    );
  }
}
