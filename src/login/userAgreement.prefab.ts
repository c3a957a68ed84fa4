/*
 * Builds the agreement window, with three tabs above a web view, and hands both to the component
 * that answers the taps.
 */
import { prefab } from '~/common/tool/prefab';
import { on, popup, row, tab, well } from '~/common/widget/kit';
import { onClick } from '~/engine/widgets/button';
import { WebView } from '~/engine/widgets/webView';
import { userAgreement } from './userAgreement';

const WIDTH = 1008;
const PAGE = { width: WIDTH - 56, height: 1340 };

export default prefab(userAgreement, (self) => {
  // `onClick` gets a tab's place in this list, 0 to 2, so moving a name changes its index.
  self.tabs = ['用户协议', '家长监护工程', '游戏隐私政策'].map((name, index) =>
    tab(name, { width: 300, click: onClick(self, 'onClick', index) }),
  );
  self.webview = on(new WebView(), { width: PAGE.width - 32, height: PAGE.height - 32 });
  return popup(
    { title: '协议', width: WIDTH, close: onClick(self, 'onClickClose') },
    row({ gap: 14 }, ...self.tabs),
    well(PAGE.width, PAGE.height, {}, self.webview),
  );
});
