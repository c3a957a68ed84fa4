import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { settings } from '~/config/settings';
import type { WebView } from '~/engine/widgets/webView';

/** The chat with the customer service as a web page, where the app has none of its own. */
export class serviceChat extends PopupBaseLayer {
  webview!: WebView;

  override onLoad() {
    this.webview.url = settings.customerService;
  }
}
