import { Node } from '~/engine/node';
import { type ParticleStyle, Particles } from '~/engine/widgets/particles';

/** The styles of the room's particle effects, by path. */
const STYLES: Record<string, Omit<ParticleStyle, 'picture'>> = {
  // Around a plane that reaches a new level
  'effs/eff_1_11_ani/eff_1_11_lv01': { rate: 12, life: 1, speed: 200, angle: 90, area: [110, 20] },
  'effs/eff_1_11_ani/eff_1_11_lv02': { rate: 20, life: 0.6, speed: 20, spread: 360, area: [120, 120], scale: [1, 0.3] },
  // A hit's spark that flies to the red-envelope bar
  'effs/hongbao_lizi/hb_lizi_s': { rate: 24, life: 0.4, speed: 60, spread: 360, scale: [0.9, 0.2] },
  // From an opened red envelope
  'effs/eff_1_10_ani/eff_1_10_hb_lizi': { rate: 30, life: 1.2, speed: 320, spread: 360, gravity: -300, duration: 3 },
};

export function createParticle(path: string): Node {
  const node = new Node('particles');
  const style = STYLES[path];
  if (style) node.addComponent(new Particles({ picture: path, ...style }));
  return node;
}
