/*
 * Uses the plain tip's node as its own root, with the touch-blocking layer switched on.
 */
import { prefab } from '../prefab';
import tip from './tip.prefab';
import { tipsTimeLayer } from './tipsTimeLayer';

export default prefab(
  tipsTimeLayer,
  (self) => {
    self.m_tip = tip.build();
    self.m_tip.setTouchEnable(true);
    return self.m_tip.node;
  },
  (layer) => layer.init('比赛即将开始 ', 3),
);
