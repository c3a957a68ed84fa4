import { AudioManager } from '~/common/audio/AudioManager';
import { node, on, type Part, sprite } from '~/common/widget/kit';
import { bezierTo, call, type Point, remove, sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { CoinCount } from '../seat/CoinCount';
import { FishManager } from '../world/FishManager';
import { darkness } from './darkness';

/** Seconds until the coins are paid, while the amount is still shown. */
const PAYS_AT = 1.1;
const PIECES = 16;
/** Where the pieces come out: below the board, so that they don't cover the amount. */
const OUTLET = { x: -40, y: -250 };

/** The golden board for a great win. It shows what won and how much, and pays it to the seat. */
export abstract class WinPrompt extends Component {
  night!: Node;
  skeleton!: Skeleton;

  override start() {
    AudioManager.playEffect('audio/big_dead');
  }

  /** Plays the animation once and counts the amount up, then disappears. */
  protected celebrate(amount: number, clip: string, write: (amount: number) => string = String) {
    const { skeleton, night } = this;
    const count = skeleton.part('number')!.addComponent(new CoinCount(write, 0));
    count.show(0);
    this.scheduleOnce(() => count.show(amount), 0.4);
    night.opacity = 0;
    night.runAction(to(0.3, { opacity: 255 }));
    skeleton.onComplete = () => this.node.destroy();
    skeleton.setAnimation(0, clip);
  }

  /** Coins fly to the own seat, each with a sound when it lands. */
  protected payCoins() {
    const { seat } = this;
    this.pay('fishing/game/coin', seat?.getCoinWorldPos(), () => seat?.isValid && seat.onCoinLanded());
  }

  /** Lets small pictures fly from the board to a position in the world, in a curve. */
  protected pay(picture: string, goal: Point | undefined, onLanded: () => unknown = () => {}) {
    if (goal) this.scheduleOnce(() => this.stream(picture, this.node.toLocal(goal), onLanded), PAYS_AT);
  }

  private stream(picture: string, end: Point, onLanded: () => unknown) {
    const bend = { x: OUTLET.x, y: (OUTLET.y + end.y) / 2 };
    for (let piece = 0; piece < PIECES; piece++) {
      const one = sprite(picture, { ...OUTLET, scale: 0 }).node;
      const fly = bezierTo(0.7, bend, { x: end.x + 160, y: end.y + 200 }, end);
      one.runAction(sequence(wait(0.05 * piece), to(0.1, { scale: 0.8 }), fly, call(onLanded), remove()));
      this.node.addChild(one);
    }
  }

  protected get seat() {
    return FishManager.gameLayer?.my;
  }
}

/** `behind`: parts that burst out behind the board. */
export function winPrompt(self: WinPrompt, ...behind: Part[]): Node {
  const stops: [number, number][] = [
    [0, 0.86],
    [0.4, 0.7],
    [1, 0],
  ];
  self.night = darkness(8, stops, { y: 160 });
  self.skeleton = on(new Skeleton('effs/jiesuan'), { y: 160, scale: 1.14 });
  return node({}, self.night, ...behind, self.skeleton);
}
