/*
 * Builds a popup in which three tabs share one web view. A click passes the tab's index to
 * `select`, which marks the tab and changes the page.
 */
import { prefab } from '~/common/ui/prefab';
import { closeButton, inside, on, popup, tab, tabbed, WIDE, well } from '~/common/widget/kit';
import { WebView } from '~/engine/widgets/webView';
import { userAgreement } from './userAgreement';

const PAGE = { width: inside(WIDE), height: 1340 };

export default prefab(userAgreement, (self) => {
  // The order must match `PAGES` and the exported indexes: the third caption has index 2, which is
  // `PRIVACY` and loads type 5.
  self.tabs = ['用户协议', '家长监护工程', '游戏隐私政策'].map((name, index) =>
    tab(name, () => self.select(index), 300),
  );
  self.webview = on(new WebView(), { width: PAGE.width - 32, height: PAGE.height - 32 });
  return popup(
    { title: '协议', width: WIDE, close: closeButton(() => self.onClickClose(), { silent: true }) },
    tabbed(self.tabs, well(PAGE.width, PAGE.height, {}, self.webview)),
  );
});
