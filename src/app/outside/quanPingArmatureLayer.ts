import { between } from '~/common/tool/random';
import { performWithDelay } from '~/common/widget/nodeTimers';
import { by, type Point, sequence } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { createEffect, QUAN_PING_EFFECT } from '~/game/effects/createEffect';

const BLASTS = 20;
const APART = 0.15;
const SHAKES = 54;
const ORDER = 10000;

/** One large and many small explosions, while the ground shakes. `start` is relative to the middle of the screen. */
export function quanPingArmatureLayer(fishLayer: Node, ground: Node, start: Point = { x: 0, y: 0 }) {
  const blast = ({ x, y }: Point, scale: number) => {
    const effect = createEffect(QUAN_PING_EFFECT).setPosition(x, y);
    effect.scale = scale;
    fishLayer.addChild(effect, ORDER);
  };
  const somewhere = (length: number) => between(100, length - 1) - length / 2;
  blast(start, 1);
  for (let i = 0; i < BLASTS; i++) {
    const next = () => blast({ x: somewhere(view.width), y: somewhere(view.height) }, 0.5);
    performWithDelay(fishLayer, next, APART * i);
  }
  // These steps add up to 0, since the ground scrolls meanwhile.
  const places = [
    ...Array.from({ length: SHAKES }, () => ({ x: between(-15, -1), y: between(-15, -1) })),
    { x: 0, y: 0 },
  ];
  const steps = places.map(({ x, y }, i) =>
    by(0.06, { x: x - (places[i - 1]?.x ?? 0), y: y - (places[i - 1]?.y ?? 0) }),
  );
  ground.runAction(sequence(...steps));
}
