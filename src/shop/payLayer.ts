import { Component } from '~/engine/component';
import type { WebView } from '~/engine/widgets/webView';

/** Shows a payment page from the web. */
export class payLayer extends Component {
  m_webView!: WebView;

  openUrl(url: string) {
    this.m_webView.url = url;
  }

  onClickClose() {
    this.node.destroy();
  }
}
