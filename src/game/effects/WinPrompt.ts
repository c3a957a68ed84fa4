import { AudioManager } from '~/common/audio/AudioManager';
import { drawing, node, on, sprite } from '~/common/widget/kit';
import { bezierTo, type Point, remove, sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { CoinCount } from '../seat/CoinCount';
import { FishManager } from '../world/FishManager';

const NIGHT = '#0B1040';
const RADIUS = 125;
/** The purse is paid while the amount still stands. */
const PAYS_AT = 1.1;
const PIECES = 16;

/** The golden seat of a great win: it shows what won and how much, and pays it into the purse. */
export abstract class WinPrompt extends Component {
  night!: Node;
  skeleton!: Skeleton;

  override start() {
    AudioManager.playEffect('audio/big_dead');
  }

  /** Plays it once; then it is gone. The amount is counted up. */
  protected celebrate(amount: number, clip: string, write: (amount: number) => string = String) {
    const { skeleton, night } = this;
    const count = skeleton.part('number')!.addComponent(new CoinCount(write));
    count.show(0);
    this.scheduleOnce(() => count.show(amount), 0.4);
    night.opacity = 0;
    night.runAction(to(0.3, { opacity: 255 }));
    skeleton.onComplete = () => this.node.destroy();
    skeleton.setAnimation(0, clip);
  }

  /** Small pictures run from the board in a curve to a place in the world. */
  protected pay(picture: string, goal: Point | undefined) {
    if (!goal) return;
    const end = this.node.toLocal(goal);
    const from = { x: 0, y: -120 };
    const bend = { x: from.x + 60, y: end.y + 500 };
    for (let piece = 0; piece < PIECES; piece++) {
      const one = sprite(picture, { ...from, scale: 0 }).node;
      const fly = sequence(
        to(0.1, { scale: 0.8 }),
        bezierTo(0.7, bend, { x: end.x + 160, y: end.y + 200 }, end),
        remove(),
      );
      one.runAction(sequence(wait(PAYS_AT + 0.05 * piece), fly));
      this.node.addChild(one);
    }
  }

  protected get seat() {
    return FishManager.gameLayer?.my;
  }
}

export function winPrompt(self: WinPrompt, ...extras: Node[]): Node {
  const stops: [number, string][] = [
    [0, `${NIGHT}dc`],
    [0.4, `${NIGHT}b4`],
    [1, `${NIGHT}00`],
  ];
  // Painted small: it is as soft when it is stretched.
  const disc = { kind: 'circle', x: RADIUS, y: RADIUS, r: RADIUS, fill: { radial: true, stops } } as const;
  self.night = drawing(2 * RADIUS, 2 * RADIUS, [disc], { y: 160, scale: 8 }).node;
  self.skeleton = on(new Skeleton('effs/jiesuan'), { y: 160, scale: 1.14 });
  return node({}, self.night, self.skeleton, ...extras);
}
