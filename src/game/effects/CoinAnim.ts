import { random } from '~/common/tool/random';
import { call, type Point, sequence, to, wait } from '~/engine/actions';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { DataCacheManager } from '../world/DataCacheManager';

/** Where a coin starts, and which seat it goes to. */
interface CoinStart {
  /** 1 is the own seat's gold; the others get silver. */
  coinTag: number;
  parent: Node;
  pos: Point;
  chairID: number;
}

/** Seconds. */
const LATEST = 0.3;

/** A coin that falls out of a target, waits turning, and is then drawn to its seat. */
export class CoinAnim extends Node {
  /** The flight may begin. */
  beginMove = false;
  chairID = 0;
  /** The step of the last frame. */
  curOffSetX = 0;
  curOffSetY = 0;
  private readonly skeleton = this.addComponent(new Skeleton());

  startAnim({ coinTag, parent, pos, chairID }: CoinStart) {
    const [path, color] = coinTag === 1 ? ['fishing/game/coin', 'golden'] : ['fishing/game/coin_silver', 'silver'];
    if (this.skeleton.path !== path) this.skeleton.path = path;
    this.stopAllActions();
    Object.assign(this, { beginMove: false, chairID, curOffSetX: 0, curOffSetY: 0, opacity: 0, scale: 1 });
    parent.addChild(this.setPosition(pos.x, pos.y));
    // They rain one by one, and don't turn in step.
    const late = LATEST * random();
    this.runAction(
      sequence(
        wait(0.1 + late),
        call(() => {
          this.skeleton.setAnimation(0, `eff_coin_${color}02`);
          this.skeleton.addAnimation(0, `eff_coin_${color}01`, true);
        }),
        to(0.1, { opacity: 255 }),
        wait(1.1 - late),
        call(() => {
          this.beginMove = true;
        }),
      ),
    );
  }
}

export const coinPool = DataCacheManager.createPool(() => new CoinAnim('coin'));

export function createCoinAnim(start: CoinStart): CoinAnim {
  const coin = coinPool.take();
  coin.startAnim(start);
  return coin;
}
