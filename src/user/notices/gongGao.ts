import { HttpHelper, serviceUrl } from '~/common/net/HttpHelper';
import { showNoAnswer } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { refill, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { WebView } from '~/engine/widgets/webView';

interface Category {
  type: number | string;
  name: string;
}

/** The notice board. The platform sends the names of the tabs, and each tab shows one of its web pages. */
export class gongGao extends PopupBaseLayer {
  webview!: WebView;
  itemParent!: Node;
  m_close!: Button;
  makeTab!: (name: string, select: () => void) => Tab;
  private tabs: Tab[] = [];

  override start() {
    HttpHelper.postBody<Category[]>(
      serviceUrl('/game_news_cate.php'),
      '',
      (ok, categories) => {
        if (this.isValid && ok && Array.isArray(categories)) this.showTabs(categories.filter(Boolean));
      },
      showNoAnswer,
    );
  }

  /** While the service is stopped the board can't be closed. */
  setCloseNode(canClose: boolean) {
    this.m_close.interactable = canClose;
    this.mustStay = !canClose;
  }

  private showTabs(categories: Category[]) {
    this.tabs = categories.map(({ name, type }, index) => this.makeTab(name, () => this.onItemClick(index, type)));
    refill(this.itemParent, ...this.tabs);
    const [first] = categories;
    if (first) this.onItemClick(0, first.type);
  }

  /** A tap on the current tab reloads its page. */
  private onItemClick(index: number, type: Category['type']) {
    for (const [at, tab] of this.tabs.entries()) tab.isCurrent = at === index;
    this.webview.url = serviceUrl(`/game_news.php?type=${encodeURIComponent(type)}&is_top=1`);
  }
}
