import { serviceUrl } from '~/common/net/HttpHelper';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { selectTab, type Tab } from '~/common/widget/kit';
import type { WebView } from '~/engine/widgets/webView';

/** The platform's pages for the tabs: user agreement, parental guardianship, privacy policy. */
const PAGES = [3, 4, 5];
export const AGREEMENT = 0;
export const PRIVACY = 2;

/** The documents that the player agrees to. */
export class userAgreement extends PopupBaseLayer {
  tabs: Tab[] = [];
  webview!: WebView;

  override onLoad() {
    this.select(AGREEMENT);
  }

  select(index: number) {
    selectTab(this.tabs, index);
    this.webview.url = serviceUrl(`/game_news.php?type=${PAGES[index]}&is_top=1`);
  }
}
