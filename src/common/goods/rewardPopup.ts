import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { column, dim, inside, node, type Part, panel, wellOf } from '../widget/kit';
import { rays } from '../widget/rays';
import type { getRewardLayer } from './getRewardLayer';

const WIDTH = 860;

/** The goods that the player got, in front of rotating rays. `below` contains the buttons under the panel. */
export function rewardPopup(self: getRewardLayer, close: () => void, ...below: Part[]): Node {
  self.m_well = wellOf({ width: inside(WIDTH), padding: [12, 40, 12, 40] });
  const body = column(
    { gap: 60, y: -30 },
    panel({ title: '恭喜获得', width: WIDTH, close }, self.m_well),
    column({ gap: 32 }, ...below),
  );
  self.m_bgNode = node({}, rays(), body);
  return node({ width: view.width, height: view.height }, dim(), self.m_bgNode);
}
