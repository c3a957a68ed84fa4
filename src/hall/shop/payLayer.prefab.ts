/*
 * Builds a dialog that shows a payment page in a web view.
 */
import { prefab } from '~/common/tool/prefab';
import { on, popup } from '~/common/widget/kit';
import { onClick } from '~/engine/widgets/button';
import { WebView } from '~/engine/widgets/webView';
import { payLayer } from './payLayer';

/**
 * 56 narrower than the dialog's 1008, which leaves 28 on either side.
 */
const PAGE = { width: 952, height: 1400 };

export default prefab(payLayer, (self) => {
  self.m_webView = on(new WebView(), PAGE);
  return popup({ title: '支 付', width: 1008, close: onClick(self, 'onClickClose') }, self.m_webView);
});
