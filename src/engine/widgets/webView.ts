import { Component } from '../component';
import { CONTENT } from '../node';

/** A page from the web on the node's rectangle, cut off from the game. */
export class WebView extends Component {
  /** Of the corners. */
  radius = 0;
  /** How often an address was set: the same one again loads its page anew. */
  loads = 0;
  private _url = '';

  get url() {
    return this._url;
  }
  set url(url: string) {
    this._url = url;
    this.loads++;
    this.node?.changed(CONTENT);
  }
}
