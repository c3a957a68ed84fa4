import { AudioManager } from '~/common/audio/AudioManager';
import { call, sequence, wait } from '~/engine/actions';
import { Collider } from '~/engine/colliders';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { fish } from '../../world/fish';
import { BULLET_GROUP } from '../../world/PhysicsBody';

const RADIUS = 50;
/** Seconds from the start of its fall until it can hit, and from then until it reports its hits. */
const HITS_AFTER = 0.1;
const LIFE_TIME = 0.5;

interface Shower {
  isOwn: boolean;
  onImpact(): void;
  report(ids: number[]): void;
}

/** A stone of a meteor shower. It falls and bursts. If it belongs to the own shower, it reports its hits once. */
export class LiuXingYuStone extends Node {
  private readonly skeleton = this.addComponent(new Skeleton('eff_planes/plane_0113/stone'));
  private readonly body = this.addComponent(new Collider({ kind: 'circle', radius: RADIUS }));
  private readonly hitPlaneList = new Set<number>();

  constructor(private readonly shower: Shower) {
    super('stone');
    this.group = BULLET_GROUP;
    this.body.enabled = false;
    this.body.onEnter = ({ node: target }) => target instanceof fish && this.hit(target);
    this.opacity = 0;
  }

  dealStoneLife(delay: number) {
    const { shower, body, hitPlaneList } = this;
    this.runAction(
      sequence(
        wait(delay),
        call(() => this.fall()),
        wait(HITS_AFTER),
        call(() => {
          body.enabled = true;
        }),
        wait(LIFE_TIME),
        call(() => {
          if (shower.isOwn && hitPlaneList.size) shower.report([...hitPlaneList]);
        }),
      ),
    );
  }

  private fall() {
    const { skeleton, shower } = this;
    this.opacity = shower.isOwn ? 255 : 130;
    skeleton.setAnimation(0, 'bomb');
    skeleton.addAnimation(0, shower.isOwn ? 'eff_yunshi_bomb' : 'far_bomb');
    skeleton.onComplete = (clip) => {
      if (clip !== 'bomb') return this.destroy();
      AudioManager.playEffect(`audio/${shower.isOwn ? '' : 'far_'}liuxingyu_boom`);
      shower.onImpact();
    };
  }

  private hit(target: fish) {
    target.setInAttack(null, this.shower.isOwn);
    this.hitPlaneList.add(target._fishID);
  }
}
