import { sprite } from '~/common/widget/kit';
import { by, forever, type Point, remove, sequence, to } from '~/engine/actions';
import { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';
import { darkness } from './darkness';

/**
 * What a great weapon does to its owner's screen, below the targets: the sky darkens around the place where it works,
 * and the edges glow in its colour.
 */
export class Spotlight extends Node {
  constructor(color: number, place: Point) {
    super('spotlight');
    const edge = sprite(
      'fishing/light/edge',
      { width: view.width, height: view.height + BEYOND, color, opacity: 200 },
      { stretch: true, additive: true },
    );
    edge.node.runAction(forever(sequence(by(0.6, { opacity: -70 }), by(0.6, { opacity: 70 }))));
    // So large that it covers a tall phone from wherever the light is.
    const stops: [number, number][] = [
      [0, 0.42],
      [0.12, 0.5],
      [0.4, 0.85],
      [1, 0.85],
    ];
    this.addChild(darkness(20, stops, place));
    this.addChild(edge.node);
    this.opacity = 0;
    this.runAction(to(0.3, { opacity: 255 }));
  }

  /** Gives the sky its light back. */
  fadeOut() {
    this.runAction(sequence(to(0.5, { opacity: 0 }), remove()));
  }
}
