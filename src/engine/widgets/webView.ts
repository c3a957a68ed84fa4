import { Component } from '../component';
import { CONTENT } from '../node';

/** A page from the web on the node's rectangle, cut off from the game. */
export class WebView extends Component {
  private _url = '';

  get url() {
    return this._url;
  }
  set url(url: string) {
    this._url = url;
    this.node?.changed(CONTENT);
  }
}
