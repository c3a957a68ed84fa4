import { sprite } from '~/common/widget/kit';
import { always, by, forever, type Point, remove, sequence, to } from '~/engine/actions';
import { Node } from '~/engine/node';
import { BESIDE, BEYOND, view } from '~/engine/view';
import { darkness } from './darkness';

const FOLLOW = 'follow';

/**
 * The background of a large weapon on its owner's screen, below the targets. The sky darkens around the place where the
 * weapon works, and the edges glow in its colour.
 */
export class Spotlight extends Node {
  constructor(color: number, placeOf: () => Point) {
    super('spotlight');
    const edge = sprite(
      'fishing/light/edge',
      { width: view.width + 2 * BESIDE, height: view.height + BEYOND, color, opacity: 200 },
      { stretch: true, additive: true },
    );
    edge.node.runAction(forever(sequence(by(0.6, { opacity: -70 }), by(0.6, { opacity: 70 }))));
    // Large enough to cover a tall phone wherever the light is.
    const stops: [number, number][] = [
      [0, 0.42],
      [0.12, 0.5],
      [0.4, 0.85],
      [1, 0.85],
    ];
    const dark = this.addChild(darkness(20, stops));
    const follow = () => {
      const { x, y } = placeOf();
      dark.setPosition(x, y);
    };
    follow();
    this.runAction(always(follow), FOLLOW);
    this.addChild(edge.node);
    this.opacity = 0;
    this.runAction(to(0.3, { opacity: 255 }));
  }

  /** Makes the sky bright again. */
  fadeOut() {
    this.stopActionByTag(FOLLOW);
    this.runAction(sequence(to(0.5, { opacity: 0 }), remove()));
  }
}
