/*
 * Builds a dimmed full screen with a hint above a gold bar. The percentage is written into the
 * bar's own label, so both fields come from one control.
 */
import { view } from '~/engine/view';
import { dim, label, node, progress } from '../../widget/kit';
import { TEXT } from '../../widget/look';
import { prefab } from '../prefab';
import { loadProgressLayer } from './loadProgressLayer';

export default prefab(loadProgressLayer, (self) => {
  const bar = progress(720, 'gold', { y: -580 });
  self.m_progress = bar;
  self.m_label = bar.label;
  const hint = label('首次加载时间稍长，请耐心等待...', TEXT.icon, { y: -520 });
  return node({ width: view.width, height: view.height }, dim(), hint, bar);
});
