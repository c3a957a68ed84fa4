import { random } from '~/common/tool/random';
import { bezierTo, call, cubicOut, type Point, sequence, sineIn, to, together, wait } from '~/engine/actions';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { DataCacheManager } from '../world/DataCacheManager';

/** How a coin flies. */
interface CoinStart {
  /** The own coins are golden; those of others are small and silver. */
  isOwn: boolean;
  parent: Node;
  from: Point;
  /** Called when the coin starts flying; `undefined` if the seat is empty by then. */
  goalOf(): Point | undefined;
  onLanded(): void;
}

/** Seconds: until the last coin starts, for the burst, and for the flight. */
const LATEST = 0.35;
const BURST = 0.3;
const FLIGHT = 0.55;
/** Seconds from a catch until the first coin lands. */
export const FIRST_LANDING = BURST + FLIGHT;

/** The scale of a coin when it lands, like the coins at the counters. */
const LANDED = 0.75;

/** How far a coin is thrown from its target, and how far its path to the seat bends sideways. */
const THROW = 120;
const SWING = 260;

/** A spinning coin that bursts out of a target and flies to its seat. */
class CoinAnim extends Node {
  private readonly skeleton = this.addComponent(new Skeleton());

  startAnim({ isOwn, parent, from, goalOf, onLanded }: CoinStart) {
    const [path, color] = isOwn ? ['fishing/game/coin', 'golden'] : ['fishing/game/coin_silver', 'silver'];
    if (this.skeleton.path !== path) this.skeleton.path = path;
    this.stopAllActions();
    const size = isOwn ? 1 : 0.6;
    Object.assign(this, { opacity: 255, scale: size / 3 });
    parent.addChild(this.setPosition(from.x, from.y));
    const direction = 2 * Math.PI * random();
    const distance = THROW * (0.4 + 0.6 * random()) * size;
    const thrown = { x: from.x + distance * Math.cos(direction), y: from.y + distance * Math.sin(direction) };
    this.skeleton.setAnimation(0, `eff_coin_${color}01`, true);
    this.runAction(
      sequence(
        to(BURST, { ...thrown, scale: size }, cubicOut),
        wait(LATEST * random()),
        call(() => {
          const goal = goalOf();
          if (goal) this.fly(thrown, goal, onLanded);
          else coinPool.put(this);
        }),
      ),
    );
  }

  private fly(from: Point, goal: Point, onLanded: () => void) {
    const side = { x: from.x + SWING * (random() - 0.5), y: from.y - SWING / 3 };
    this.runAction(
      sequence(
        together(
          bezierTo(FLIGHT, side, { x: goal.x, y: (from.y + goal.y) / 2 }, goal, sineIn),
          to(FLIGHT, { scale: LANDED }),
        ),
        call(() => {
          coinPool.put(this);
          onLanded();
        }),
      ),
    );
  }
}

export const coinPool = DataCacheManager.createPool(() => new CoinAnim('coin'));
