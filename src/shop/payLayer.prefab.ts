/*
 * Puts a web view into a popup with a title and a close button. Its address comes later, through
 * `openUrl`.
 */
import { prefab } from '~/common/ui/prefab';
import { inside, on, popup, WIDE } from '~/common/widget/kit';
import { WebView } from '~/engine/widgets/webView';
import { payLayer } from './payLayer';

const PAGE = { width: inside(WIDE), height: 1400 };

export default prefab(payLayer, (self) => {
  self.m_webView = on(new WebView(), PAGE);
  return popup({ title: '支 付', width: WIDE, close: () => self.onClickClose() }, self.m_webView);
});
