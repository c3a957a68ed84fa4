/*
 * Builds a tip: a capsule around its label, in front of a screen-sized layer that blocks touches.
 * That layer starts inactive and works only after `setTouchEnable(true)`.
 */
import { view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { drawing, label, node } from '../../widget/kit';
import { TEXT } from '../../widget/look';
import { prefab } from '../prefab';
import { prefabs_tips } from './prefabs_tips';

export default prefab(
  prefabs_tips,
  (self) => {
    self.m_bgLayer = node({ width: view.width, height: view.height, active: false });
    self.m_bgLayer.addComponent(new BlockInput());
    self.m_label = label('', { ...TEXT.body, align: 'center', wrap: undefined });
    // The width of 0 and the empty steps are replaced by `setString`.
    self.m_capsule = drawing(0, 88, [], {}, self.m_label);
    return node({}, self.m_bgLayer, self.m_capsule);
  },
  (tip) => tip.setString('修改头像成功'),
);
