import { label, node, picture } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import type { Node } from '~/engine/node';

/** A reward, as shown on the desk and above the box. */
export const rewardFace = (path: string, count: string): Node =>
  node({}, picture(path, 190, 150, { y: 20 }), label(count, money(48), { y: -80 }));
