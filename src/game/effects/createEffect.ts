import type { Node } from '~/engine/node';
import { playOnce } from './playOnce';

export const GAMME_CLICK_EFFECT = 1;
export const QUAN_PING_EFFECT = 6;
export const BING_DONG_EFFECT = 7;

const EFFECTS = {
  [GAMME_CLICK_EFFECT]: ['fishing/effect/click_effect', 'Animation1'],
  [QUAN_PING_EFFECT]: ['fishing/effect/eff_baozha', 'Animation1'],
  [BING_DONG_EFFECT]: ['fishing/fishEffect/eff_bingdong', 'eff_bingdong'],
} as const;

/** The ripple of a touch, the blast of the full-screen bomb, the frost of the freeze bomb: each goes by itself. */
export function createEffect(kind: keyof typeof EFFECTS): Node {
  const [path, clip] = EFFECTS[kind];
  return playOnce(path, clip);
}
