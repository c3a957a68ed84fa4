import { by, forever } from '~/engine/actions';
import type { Node } from '~/engine/node';
import type { DrawStep } from '~/engine/widgets/drawing';
import { drawing } from './kit/parts';
import { glow } from './look';

const COUNT = 14;
/** The width of one ray, in degrees. */
const WIDTH = 12.6;

/** The golden rays that turn behind a reward. */
export function rays(radius = 620): Node {
  const at = (degrees: number) => {
    const radians = (degrees * Math.PI) / 180;
    return [radius + radius * Math.cos(radians), radius + radius * Math.sin(radians)];
  };
  // One shape, so that the light fades from the middle of all rays.
  const points = Array.from({ length: COUNT }, (_, index) => {
    const angle = (index * 360) / COUNT;
    return [radius, radius, ...at(angle - WIDTH / 2), ...at(angle + WIDTH / 2)];
  }).flat();
  const light: DrawStep[] = [
    { kind: 'circle', x: radius, y: radius, r: radius, fill: glow('#FF9A3C', '59') },
    { kind: 'poly', points, fill: glow('#FFE27A') },
  ];
  const { node } = drawing(2 * radius, 2 * radius, light, { name: 'rays' });
  node.runAction(forever(by(12, { angle: -360 })));
  return node;
}
