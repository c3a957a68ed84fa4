import { drawing, sprite } from '~/common/widget/kit';
import { by, forever, type Point, remove, sequence, to } from '~/engine/actions';
import { Node } from '~/engine/node';
import { BEYOND, view } from '~/engine/view';

const NIGHT = '#0B1040';
const RADIUS = 160;
/** So large that the darkness covers a tall phone from wherever the light is. */
const SIZE = 16;

/**
 * What a great weapon does to its owner's screen, below the targets: the sky darkens around the place where it works,
 * and the edges glow in its colour.
 */
export class Spotlight extends Node {
  constructor(color: number, { x, y }: Point) {
    super('spotlight');
    const stops: [number, string][] = [
      [0, `${NIGHT}6c`],
      [0.12, `${NIGHT}80`],
      [0.4, `${NIGHT}d9`],
      [1, `${NIGHT}d9`],
    ];
    // Painted small: it is as soft when it is stretched.
    const night = drawing(
      2 * RADIUS,
      2 * RADIUS,
      [{ kind: 'circle', x: RADIUS, y: RADIUS, r: RADIUS, fill: { radial: true, stops } }],
      { x, y, scale: SIZE },
    );
    const size = { width: view.width, height: view.height + BEYOND };
    const edge = sprite('fishing/light/edge', { ...size, color, opacity: 200 }, { stretch: true, additive: true });
    edge.node.runAction(forever(sequence(by(0.6, { opacity: -70 }), by(0.6, { opacity: 70 }))));
    this.addChild(night.node);
    this.addChild(edge.node);
    this.opacity = 0;
    this.runAction(to(0.3, { opacity: 255 }));
  }

  /** Gives the sky its light back. */
  fadeOut() {
    this.runAction(sequence(to(0.5, { opacity: 0 }), remove()));
  }
}
